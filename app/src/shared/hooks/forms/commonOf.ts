import { isSameValue } from './changedFields'

/** What several records have in common, and the fields in which they differ. */
export function commonOf<Values extends object>(records: readonly Values[]) {
  const mixed = new Set<keyof Values>()
  const [first, ...others] = records
  if (!first || !others.length) return { common: first ?? ({} as Values), mixed }
  const common: Partial<Values> = {}
  for (const name of new Set(records.flatMap(Object.keys)) as Set<keyof Values>) {
    if (others.every((other) => isSameValue(other[name], first[name]))) common[name] = first[name]
    else mixed.add(name)
  }
  return { common: common as Values, mixed }
}
