import type { ImportPreview } from '@/data/storageService'

const named = {
  projects: 'Projects',
  templates: 'Templates',
  contacts: 'Contacts',
  ownedGear: 'Owned gear',
  deviceLibrary: 'Devices',
}

interface ImportRow {
  kind: string
  name: string
  added: number
  updated: number
  total: number
}

/** One row for each kind that people know by name, and one for everything else. */
export function summariseImport({ kinds }: ImportPreview): ImportRow[] {
  const row = (kind: string, name: string, stateKeys: (stateKey: string) => boolean): ImportRow => {
    const counted = kinds.filter(({ stateKey }) => stateKeys(stateKey))
    const added = counted.reduce((sum, part) => sum + part.added, 0)
    const updated = counted.reduce((sum, part) => sum + part.updated, 0)
    return { kind, name, added, updated, total: added + updated }
  }
  return [
    ...Object.entries(named).map(([kind, name]) => row(kind, name, (stateKey) => stateKey === kind)),
    row('others', 'Other records', (stateKey) => !Object.hasOwn(named, stateKey)),
  ].filter(({ total }) => total > 0)
}
