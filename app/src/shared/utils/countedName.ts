const countedName = /^\s*([1-9]\d{0,3})(?:[x×]\s+|\s[x×]\s+(?=\p{L}))(.*)$/iu

/** "3x sandbag", as people call it out, as number and name. "4x5" and "4 x 4 frame" belong to a name. */
export function splitCountedName(text: string): { quantity: string; name: string } | undefined {
  const [, quantity, name] = countedName.exec(text) ?? []
  return quantity && name !== undefined ? { quantity, name } : undefined
}
