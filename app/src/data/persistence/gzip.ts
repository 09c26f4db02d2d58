const through = (blob: Blob, transform: CompressionStream | DecompressionStream) =>
  new Response(blob.stream().pipeThrough(transform))

export const compressText = (text: string): Promise<Blob> =>
  through(new Blob([text]), new CompressionStream('gzip')).blob()

export const compressJson = (value: unknown): Promise<Blob> => compressText(JSON.stringify(value))

export const decompressText = (bytes: Blob): Promise<string> =>
  through(bytes, new DecompressionStream('gzip')).text()

export async function isGzip(blob: Blob): Promise<boolean> {
  const [first, second] = new Uint8Array(await blob.slice(0, 2).arrayBuffer())
  return first === 0x1f && second === 0x8b
}
