/** Field ids to those that write the same datum. A "*" in an id stands for the id of a list's element. */
export type FieldGroupManifest = Readonly<Record<string, { readonly coEditFields: readonly string[] }>>

const wildcard = '*'

/** What the wildcards of a template stand for in an id, or null where it is none of its ids. */
function matchTemplate(template: string, id: string): string[] | null {
  const parts = template.split('.')
  const idParts = id.split('.')
  if (parts.length !== idParts.length) return null
  const found: string[] = []
  for (const [position, part] of parts.entries()) {
    const idPart = idParts[position] ?? ''
    const star = part.indexOf(wildcard)
    if (star < 0) {
      if (part !== idPart) return null
      continue
    }
    const before = part.slice(0, star)
    const after = part.slice(star + 1)
    const value = idPart.slice(before.length, idPart.length - after.length)
    if (!value || idPart !== before + value + after) return null
    found.push(value)
  }
  return found
}

function fillTemplate(template: string, values: readonly string[]): string {
  let position = 0
  return template.replaceAll(wildcard, () => values[position++] ?? wildcard)
}

/** Knows which fields are locked together. */
export function createFieldGroupRegistry(manifest: FieldGroupManifest) {
  const entries = new Map(Object.entries(manifest))
  const templates = [...entries.keys()].filter((key) => key.includes(wildcard))
  const groups = new Map<string, readonly string[]>()
  const containing = new Map<string, string[]>()
  for (const [key, { coEditFields }] of entries) {
    for (const id of new Set([key, ...coEditFields])) containing.set(id, [...(containing.get(id) ?? []), key])
  }

  function findGroup(id: string): string[] {
    const exact = entries.get(id)
    if (exact) return [id, ...exact.coEditFields]
    for (const template of templates) {
      const values = matchTemplate(template, id)
      if (!values) continue
      return [id, ...(entries.get(template)?.coEditFields ?? []).map((field) => fillTemplate(field, values))]
    }
    return [id]
  }

  return {
    getGroupMembers(id: string): readonly string[] {
      const group = groups.get(id) ?? Object.freeze(findGroup(id))
      groups.set(id, group)
      return group
    },
    getAllCanonicalIds: (): string[] => [...entries.keys()],
    isKnownField: (id: string): boolean =>
      entries.has(id) || templates.some((template) => matchTemplate(template, id)),
    getGroupsContaining: (id: string): string[] => [...(containing.get(id) ?? [])],
  }
}
