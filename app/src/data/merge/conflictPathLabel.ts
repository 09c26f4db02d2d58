const elements = [
  ['categories', 'Category'],
  ['items', 'Item'],
  ['crew', 'Crew'],
] as const

const parts = [
  ['shootSchedule', 'Schedule'],
  ['prepPeriods', 'Prep'],
  ['shootingPeriods', 'Shoot'],
  ['returnDays', 'Return'],
  ['providerAssignments', 'Providers'],
] as const

const kindNames: Readonly<Record<string, string>> = { category: 'Category', item: 'Item', crew: 'Crew' }

const numberOrId = (inside: string) =>
  /^\d+$/.test(inside) ? String(Number(inside) + 1) : inside.replace(/^id:/, '').slice(0, 8)

/** Names the place of a conflict, as in "Category 4f2a9c1e > Item 3 > Quantity". */
export function conflictPathLabel(path: string, kind?: string, id?: string | null): string {
  const labels: string[] = []
  for (const [list, name] of elements) {
    const inside = new RegExp(`(?:^|\\.)${list}\\[([^\\]]+)\\]`).exec(path)?.[1]
    if (inside) labels.push(`${name} ${numberOrId(inside)}`)
  }
  for (const [field, name] of parts) {
    if (path.includes(field)) labels.push(name)
  }
  const field = /\.([A-Za-z_$][\w$]*)$/.exec(path)?.[1]
  if (field) labels.push(field.charAt(0).toUpperCase() + field.slice(1))
  return labels.join(' > ') || kindNames[kind ?? ''] || ['Field', id?.slice(0, 8)].filter(Boolean).join(' ')
}
