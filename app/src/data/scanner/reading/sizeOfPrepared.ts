/** The size of a picture that was prepared; otherwise 0. */
export function sizeOfPrepared(file: Uint8Array): { width: number; height: number } {
  const [, width, height] = /^P5\n(\d+) (\d+)/.exec(new TextDecoder('latin1').decode(file.slice(0, 30))) ?? []
  return { width: Number(width ?? 0), height: Number(height ?? 0) }
}
