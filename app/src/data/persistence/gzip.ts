const through = (blob: Blob, transform: CompressionStream | DecompressionStream) =>
  new Response(blob.stream().pipeThrough(transform))

export const compressJson = (value: unknown): Promise<Blob> =>
  through(new Blob([JSON.stringify(value)]), new CompressionStream('gzip')).blob()

export const decompressText = (bytes: Blob): Promise<string> =>
  through(bytes, new DecompressionStream('gzip')).text()

export async function isGzip(blob: Blob): Promise<boolean> {
  const [first, second] = new Uint8Array(await blob.slice(0, 2).arrayBuffer())
  return first === 0x1f && second === 0x8b
}
