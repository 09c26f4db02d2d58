/** The colours of `--v2-provider-1` to `-12`, as texts that paper and stored records can carry too. */
export const providerColors = [
  '#2e8152',
  '#4474b2',
  '#8863a8',
  '#a6622f',
  '#09807b',
  '#ac596e',
  '#76771a',
  '#686cb4',
  '#9d671c',
  '#087c9d',
  '#9e5c90',
  '#5b7d32',
] as const

/** The provider colour for a text, which is the same everywhere. */
export function colorForKey(text: string): string {
  let hash = 0x811c9dc5
  for (let index = 0; index < text.length; index++)
    hash = Math.imul(hash ^ text.charCodeAt(index), 0x01000193)
  // The lowest bits of this hash alone mix badly; fold the upper half in.
  return providerColors[((hash ^ (hash >>> 15)) >>> 0) % providerColors.length] as string
}
