/** By what was asked for and the moment of the visit: React looks at a new page twice while somebody develops it. */
export function makeOnce<Answer>(
  make: (from: string | null) => Promise<Answer>,
): (from: string | null) => Promise<Answer> {
  const made = new Map<string | null, Promise<Answer>>()
  return (from) => {
    const known = made.get(from) ?? make(from)
    made.set(from, known)
    void known.finally(() => setTimeout(() => made.delete(from)))
    return known
  }
}
