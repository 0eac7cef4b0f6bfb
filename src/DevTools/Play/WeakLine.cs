namespace Tyrmoria.DevTools;

/// <summary>The connection between the game and its server, as weak as some players have it: cut, slow, or losing data.</summary>
sealed class WeakLine : IDisposable
{
    TaskCompletionSource? m_Held;
    volatile bool m_IsCut, m_LosesCalls, m_LosesAnswers, m_HasLost;

    public WeakLine() => HttpTransfer.Wire = connection => new Wire(connection, this);

    /// <summary>Frames in which something was lost.</summary>
    public int Losses { get; private set; }

    /// <summary>The line is cut, and nothing gets through.</summary>
    public bool IsCut { get => m_IsCut; set => m_IsCut = value; }

    /// <summary>The next call doesn't reach the server, or its answer doesn't reach the game.</summary>
    public void LoseNext(bool call)
    {
        if (call) m_LosesCalls = true;
        else m_LosesAnswers = true;
    }

    /// <summary>Called when nothing is under way any more: the transfer may have tried several times, and all attempts have to fail.</summary>
    public void Recover()
    {
        if (!m_HasLost) return;
        m_HasLost = m_LosesCalls = m_LosesAnswers = false;
        Losses++;
    }

    /// <summary>Replies are held back on the connection.</summary>
    public bool IsHeld => m_Held is not null;

    public void Hold() => m_Held ??= new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);

    public void Release()
    {
        TaskCompletionSource? held = m_Held;
        m_Held = null;
        held?.SetResult();
    }

    public void Dispose()
    {
        Release();
        HttpTransfer.Wire = static connection => connection;
    }

    void Check(bool isLost)
    {
        if (!m_IsCut && !isLost) return;
        m_HasLost = true;
        throw new IOException("The line is broken");
    }

    /// <summary>A connection that has lost something can't be used any more, like a real one.</summary>
    sealed class Wire(Stream connection, WeakLine line) : Stream
    {
        public override async ValueTask<int> ReadAsync(Memory<byte> buffer, CancellationToken cancellation = default)
        {
            int read = await connection.ReadAsync(buffer, cancellation);
            if (read == 0) return 0;
            if (line.m_Held is { } held) await held.Task.WaitAsync(cancellation);
            line.Check(line.m_LosesAnswers);
            return read;
        }

        public override ValueTask WriteAsync(ReadOnlyMemory<byte> buffer, CancellationToken cancellation = default)
        {
            line.Check(line.m_LosesCalls);
            return connection.WriteAsync(buffer, cancellation);
        }

        public override Task<int> ReadAsync(byte[] buffer, int offset, int count, CancellationToken cancellation) =>
            ReadAsync(buffer.AsMemory(offset, count), cancellation).AsTask();
        public override Task WriteAsync(byte[] buffer, int offset, int count, CancellationToken cancellation) =>
            WriteAsync(buffer.AsMemory(offset, count), cancellation).AsTask();
        public override Task FlushAsync(CancellationToken cancellation) => connection.FlushAsync(cancellation);
        public override void Flush() => connection.Flush();

        public override bool CanRead => true;
        public override bool CanWrite => true;
        public override bool CanSeek => false;
        public override long Length => throw new NotSupportedException();
        public override long Position { get => throw new NotSupportedException(); set => throw new NotSupportedException(); }
        public override int Read(byte[] buffer, int offset, int count) => throw new NotSupportedException();
        public override void Write(byte[] buffer, int offset, int count) => throw new NotSupportedException();
        public override long Seek(long offset, SeekOrigin origin) => throw new NotSupportedException();
        public override void SetLength(long value) => throw new NotSupportedException();

        protected override void Dispose(bool disposing)
        {
            if (disposing) connection.Dispose();
            base.Dispose(disposing);
        }
    }
}
