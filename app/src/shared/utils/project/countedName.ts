const countedName = /^\s*([1-9]\d{0,3})[x×]\s+(.*)$/i

/** "3x sandbag", as people call it out, as number and name. A blank has to follow: "4x5" belongs to a name. */
export function splitCountedName(text: string): { quantity: string; name: string } | undefined {
  const [, quantity, name] = countedName.exec(text) ?? []
  return quantity && name !== undefined ? { quantity, name } : undefined
}
