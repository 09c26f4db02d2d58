/** The name, or with the first number behind it that makes it one of its own. */
export function freeName(name: string, taken: Iterable<string>): string {
  const others = taken instanceof Set ? taken : new Set(taken)
  let free = name
  for (let count = 2; others.has(free); count++) free = `${name} ${count}`
  return free
}
