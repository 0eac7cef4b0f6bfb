/*
 * Guild roles and privacy settings; a default GuildRole is Member (0), since None is -1.
 */
namespace Tyrmoria.Core;

public enum GuildRole { None = -1, Member, Owner, Officer }

public enum GuildPrivacyType { Open, Private, Application }
