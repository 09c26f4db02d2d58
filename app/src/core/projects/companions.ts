import {
  backupFieldOf,
  type CompanionData,
  type Companions,
  type ProjectCopy,
  type Removal,
} from '@/data/companions'
import type { RecordsByKind } from '@/data/projectParts'
import { hardDeleteProject } from '@/data/storage-service'
import type { CompanionStore } from '@/data/storageService'
import { reportError } from '@/shared/services/logger'
import { ownValue } from '@/shared/utils/plain'
import type { Project } from '@/types'
import { removePictures } from './removePictures'

/** What each domain says of the projects that it keeps something for. */
const modules = import.meta.glob<{ companions: Companions }>('../../data/*/companions.ts')

const loadAll = () =>
  Promise.all(
    Object.entries(modules).map(async ([file, load]) => ({
      domain: file.split('/').at(-2) ?? '',
      companions: (await load()).companions,
    })),
  )

/** Lets each domain do its part, whatever fails in another. Answers whether all went well. */
async function runAll(
  what: string,
  work: (companions: Companions, domain: string) => unknown,
): Promise<boolean> {
  let isWhole = true
  for (const { domain, companions } of await loadAll()) {
    try {
      await work(companions, domain)
    } catch (error) {
      isWhole = false
      reportError({ message: `Companions in ${domain}: ${what} failed`, error, source: 'projectCompanions' })
    }
  }
  return isWhole
}

const copyAll = (copies: readonly ProjectCopy[]): Promise<boolean> =>
  runAll('copy', async ({ copy }) => {
    for (const one of copies) await copy?.(one)
  })

/** Removes what is kept for a project whose records are gone. `records` are those that went with it. What failed stands in `errors`. */
export async function removeCompanions(
  project: Project,
  reason: Removal['reason'],
  records: RecordsByKind = {},
): Promise<Awaited<ReturnType<typeof hardDeleteProject>>> {
  const removal: Removal = { reason, recordsOf: ({ key }) => (records[key] ?? []) as never }
  const steps = (await loadAll()).map(
    ({ domain, companions }) => [domain, () => companions.remove?.(project, removal)] as const,
  )
  return hardDeleteProject(
    project.id,
    {},
    {
      pictures: () => removePictures([project, ...Object.values(records).flat()]),
      ...Object.fromEntries(steps),
    },
  )
}

/** What a backup of these projects takes along beside their records. */
async function exportAll(projectIds: readonly string[]): Promise<CompanionData> {
  const data: Record<string, Record<string, unknown>> = {}
  await runAll('export', (companions, domain) => {
    const kept = projectIds.flatMap((id) => {
      const value = companions.export?.(id)
      return value ? [[id, value] as const] : []
    })
    if (kept.length) data[backupFieldOf(domain)] = Object.fromEntries(kept)
  })
  return data
}

const importAll = (data: CompanionData, options: { replaces: boolean }): Promise<boolean> =>
  runAll('import', async (companions, domain) => {
    for (const [id, value] of Object.entries(ownValue(data, backupFieldOf(domain)) ?? {}))
      await companions.import?.(id, value, options)
  })

/** What goes with projects, for backups, and for projects that become others. */
export const companionStore: CompanionStore = { copy: copyAll, export: exportAll, import: importAll }

/** Looks for a file of a record in the cloud, wherever its domain keeps such files. */
export async function findCompanionFile(path: string): Promise<Blob | null> {
  for (const { companions } of await loadAll()) {
    const file = await companions.findFile?.(path)
    if (file) return file
  }
  return null
}
