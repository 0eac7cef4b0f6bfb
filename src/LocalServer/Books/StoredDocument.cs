using System.Buffers;
using System.Text.Json;
using System.Text.Json.Serialization;
using System.Text.Json.Serialization.Metadata;

namespace Tyrmoria.LocalServer;

/// <summary>
/// For a dictionary with many entries: each is stored as a record of its own, so that a change of one item out of five hundred writes only that item.
/// </summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class StoredOneByOneAttribute : Attribute;

/// <summary>How parts and records are written.</summary>
static class StoredDocument
{
    static readonly JsonSerializerOptions s_Json = new()
    {
        DefaultIgnoreCondition = JsonIgnoreCondition.WhenWritingNull,
        IgnoreReadOnlyProperties = true,
        TypeInfoResolver = new DefaultJsonTypeInfoResolver { Modifiers = { LeaveOutRecords } },
    };

    [ThreadStatic] static ArrayBufferWriter<byte>? s_T_Buffer;
    [ThreadStatic] static Utf8JsonWriter? s_T_Writer;

    public static object? Read(Type type, byte[] document) => JsonSerializer.Deserialize(document, type, s_Json);

    /// <summary>Updates the stored document. Returns false if the value hasn't changed.</summary>
    public static bool Renew(object value, ref byte[]? stored)
    {
        s_T_Buffer ??= new ArrayBufferWriter<byte>(4096);
        s_T_Buffer.ResetWrittenCount();
        s_T_Writer ??= new Utf8JsonWriter(s_T_Buffer, new JsonWriterOptions { SkipValidation = true });
        s_T_Writer.Reset();
        JsonSerializer.Serialize(s_T_Writer, value, value.GetType(), s_Json);
        s_T_Writer.Flush();
        if (s_T_Buffer.WrittenSpan.SequenceEqual(stored)) return false;
        stored = s_T_Buffer.WrittenSpan.ToArray();
        return true;
    }

    static void LeaveOutRecords(JsonTypeInfo type)
    {
        for (int i = type.Properties.Count - 1; i >= 0; i--)
            if (type.Properties[i].AttributeProvider?.IsDefined(typeof(StoredOneByOneAttribute), false) == true) type.Properties.RemoveAt(i);
    }
}
