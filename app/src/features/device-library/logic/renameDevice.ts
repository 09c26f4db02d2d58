import type { Category, Project } from '@/types'

/** Fields with people's own words, which a new name leaves alone. */
const ownWords = new Set(['label', 'notes'])

/** The value with another name wherever it holds the old one; the same value where it does not. */
function withName<Value>(value: Value, from: string, to: string): Value {
  if (value === from) return to as Value
  if (typeof value !== 'object' || value === null) return value
  const parts = Object.entries(value)
  const renamed = parts.map(([key, part]) => [key, ownWords.has(key) ? part : withName(part, from, to)])
  if (renamed.every(([, part], index) => part === parts[index]?.[1])) return value
  return (Array.isArray(value) ? renamed.map(([, part]) => part) : Object.fromEntries(renamed)) as Value
}

/**
 * Camera packages and requirements know devices by their names, and so do the rows that they write: without this, a
 * device that is called otherwise would have no draw there any more.
 */
export function renameDevice(project: Project, from: string, to: string): Project {
  const settings = withName(project.settings, from, to)
  const projectRequirements = withName(project.projectRequirements, from, to)
  if (settings === project.settings && projectRequirements === project.projectRequirements) return project
  const inRows = (lists: Category[]): Category[] =>
    lists.map((list) => ({
      ...list,
      items: list.items.map((row) =>
        row.generatedAs?.name === from
          ? { ...row, name: withName(row.name, from, to), generatedAs: { ...row.generatedAs, name: to } }
          : row,
      ),
    }))
  return {
    ...project,
    ...(settings && { settings }),
    ...(projectRequirements && { projectRequirements }),
    categories: inRows(project.categories),
    temporaryGear: inRows(project.temporaryGear),
  }
}
