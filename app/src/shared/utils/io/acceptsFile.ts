/** Whether a dropped file fits an `accept` list such as ".pdf,image/*", which only pickers obey. */
export function acceptsFile(file: { name: string; type: string }, accept: string): boolean {
  const patterns = accept
    .toLowerCase()
    .split(',')
    .map((pattern) => pattern.trim())
    .filter(Boolean)
  const name = file.name.toLowerCase()
  const type = file.type.toLowerCase()
  return (
    patterns.length === 0 ||
    patterns.some((pattern) => {
      if (pattern.startsWith('.')) return name.endsWith(pattern)
      return pattern.endsWith('/*') ? type.startsWith(pattern.slice(0, -1)) : type === pattern
    })
  )
}
