using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;

namespace Tyrmoria.LocalServer;

/// <summary>
/// The server's self-signed certificate, which is created once. An invitation contains its fingerprint, and the invited game trusts only this certificate.
/// </summary>
public static class OwnCertificate
{
    internal const string FileName = "certificate.pem";

    internal static X509Certificate2 LoadOrCreate(string folder)
    {
        string file = Path.Combine(folder, FileName);
        if (!File.Exists(file)) SafeFile.Write(file, Create(), isPrivate: true);
        using X509Certificate2 stored = X509Certificate2.CreateFromPemFile(file);
        // On some systems a key that exists only in memory can't be used.
        return X509CertificateLoader.LoadPkcs12(stored.Export(X509ContentType.Pkcs12), null);
    }

    internal static string FingerprintOf(X509Certificate2 certificate) => certificate.GetCertHashString(HashAlgorithmName.SHA256).ToLowerInvariant();

    /// <summary>Whether the invitation leads to the server of this folder: a host has such invitations on the clipboard.</summary>
    public static bool IsMeantBy(Invitation invitation, string folder)
    {
        string file = Path.Combine(folder, FileName);
        if (invitation.Fingerprint is null || !File.Exists(file)) return false;
        using X509Certificate2 own = X509Certificate2.CreateFromPem(File.ReadAllText(file));
        return FingerprintOf(own) == invitation.Fingerprint;
    }

    static string Create()
    {
        using ECDsa key = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        CertificateRequest request = new("CN=Tyrmoria", key, HashAlgorithmName.SHA256);
        // The certificate must be valid for any clock, and for as long as anybody plays.
        using X509Certificate2 made = request.CreateSelfSigned(new(2000, 1, 1, 0, 0, 0, TimeSpan.Zero), new(2100, 1, 1, 0, 0, 0, TimeSpan.Zero));
        return $"{made.ExportCertificatePem()}\n{key.ExportPkcs8PrivateKeyPem()}\n";
    }
}
