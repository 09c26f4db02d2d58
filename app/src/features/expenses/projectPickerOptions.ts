import { translate } from '@/i18n'
import type { Project } from '@/types'

interface PickedProject {
  id: string
  name: string
  /** Costs on somebody else's project go to its owner. */
  ownerUid?: string
}

/** What an expense can be for: neither archived nor deleted projects, each once. */
export function projectPickerOptions(projects: readonly Project[] | null | undefined): PickedProject[] {
  const options = new Map<string, PickedProject>()
  for (const project of projects ?? []) {
    const { id, name, deletedAt, archived, ownerUid } = project ?? {}
    if (!id || typeof id !== 'string' || deletedAt || archived || options.has(id)) continue
    options.set(id, {
      id,
      name: name || translate('expenses.field.nameless', 'Project {id}…', { id: id.slice(0, 8) }),
      ...(typeof ownerUid === 'string' && ownerUid && { ownerUid }),
    })
  }
  return [...options.values()]
}
