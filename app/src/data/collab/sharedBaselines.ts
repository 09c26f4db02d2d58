import type { DBSchema } from 'idb'
import { createDatabase, type Database } from '@/shared/services/database'
import { reportWarn } from '@/shared/services/logger'
import { storageNames } from '@/shared/services/storageNames'
import type { Project } from '@/types'
import type { SnapshotPart } from './collabServer'
import { insurancePrices, locationPrices, setPrices, supplierPrices } from './priceFields'
import { findOwnSets, type SharedBudget, toSharedBudget } from './sharedForm'

/** What this device and the server last had in common of a shared project. */
export interface SharedBaseline {
  hash: string
  data: object
  /** The number of the server's version; null where the device only knows the owner's own record. */
  lineage: number | null
  /** The data's version in the application that wrote the baseline. */
  schemaVersion: number | null
  savedAt: number
}

/** The marks lack where an earlier version of the application wrote it. */
type KeptBaseline = SharedBaseline & {
  hasSupplierRates?: boolean
  hasInsurance?: boolean
  /** Whether the budget held the costs of locations, and of members' own sets of gear. */
  hasLocations?: boolean
}

interface InvalidMark {
  markedAt: number
}

interface BaselineSchema extends DBSchema {
  baselines: { key: string; value: KeptBaseline | InvalidMark }
}

export type SharedBaselineDatabase = Database<BaselineSchema>

export const openSharedBaselines = (name: string = storageNames.databases.sharedBaselines) =>
  createDatabase<BaselineSchema>(name, 1, (database) => {
    database.createObjectStore('baselines')
  })

const readLineage = (lineage: unknown): number | null =>
  Number.isFinite(Number(lineage)) && Number(lineage) >= 1 ? Number(lineage) : null

/** What stood in the project, and not in the budget, when this was written. */
const lateFields = ({ hasSupplierRates, hasInsurance, hasLocations }: KeptBaseline): readonly string[] => [
  ...(hasSupplierRates ? [] : supplierPrices),
  ...(hasInsurance ? [] : insurancePrices),
  ...(hasLocations ? [] : locationPrices),
]

type Rates = NonNullable<SharedBudget['rates']>

/** Prices of sets that members own stood in the project longer than those of their connections. */
function withOwnSets(rates: Rates, project: Project, inProject: Rates): Rates {
  const own = findOwnSets(project)
  const fields = setPrices.map((field) => {
    const ofOthers = Object.entries(rates[field] ?? {}).filter(([id]) => !own.has(id))
    return [field, { ...Object.fromEntries(ofOthers), ...inProject[field] }] as const
  })
  const filled = fields.filter(([, byRow]) => Object.keys(byRow).length)
  const others = Object.entries(rates).filter(([field]) => !(setPrices as readonly string[]).includes(field))
  return Object.fromEntries([...others, ...filled])
}

/**
 * Earlier versions kept what suppliers, insurers and places ask with the project, and left out of it what came with the budget:
 * by now that would count as removed by this device. What its copy really had stands in the baseline of the project.
 */
function withLateRates(budget?: KeptBaseline, project?: KeptBaseline | null): SharedBaseline | null {
  const late = project ? lateFields(project) : []
  const { rates: inProject = {} } = late.length ? toSharedBudget(project?.data as Project) : {}
  const own = Object.entries(inProject).filter(([field]) => late.includes(field))
  const { rates = {}, ...money } = (budget?.data ?? {}) as SharedBudget
  const others = Object.entries(rates).filter(([field]) => budget && !lateFields(budget).includes(field))
  const kept = budget ?? (own.length ? project : null)
  if (!kept) return null
  const united = Object.fromEntries([...own, ...others])
  const agreed =
    project && !project.hasLocations ? withOwnSets(united, project.data as Project, inProject) : united
  // An empty record would look like one that this device has removed.
  const data = { ...money, ...(Object.keys(agreed).length && { rates: agreed }) }
  return { ...kept, lineage: null, data }
}

export type SharedBaselines = ReturnType<typeof createSharedBaselines>

/**
 * Nothing here throws: without a baseline the server's version stands, and what differs from it is kept apart. A stale
 * one would bring back what others have removed, so it is marked as soon as it can't be replaced.
 */
export function createSharedBaselines(database: SharedBaselineDatabase) {
  const failures = new Map<string, number>()
  const keyOf = (projectId: string, part: SnapshotPart) => `baseline:${part}:${projectId}`
  const markOf = (projectId: string, part: SnapshotPart) => `invalid:${part}:${projectId}`
  const warn = (message: string, error: unknown, name: string, context?: object) =>
    reportWarn({ message, error, context, source: `baselineStorage.${name}` })

  async function markSharedBaselineInvalid(projectId: string, part: SnapshotPart): Promise<void> {
    try {
      await (await database.open()).put('baselines', { markedAt: Date.now() }, markOf(projectId, part))
    } catch (error) {
      warn('Failed to mark baseline invalid in IndexedDB', error, 'markBaselineInvalid')
    }
  }

  async function loadSharedBaseline(projectId: string, part: SnapshotPart): Promise<SharedBaseline | null> {
    try {
      const store = (await database.open()).transaction('baselines').store
      if (await store.get(markOf(projectId, part))) return null
      const kept = (await store.get(keyOf(projectId, part))) as KeptBaseline | undefined
      return part === 'project' || (kept && !lateFields(kept).length)
        ? (kept ?? null)
        : withLateRates(kept, await loadSharedBaseline(projectId, 'project'))
    } catch (error) {
      warn('Failed to load baseline from IndexedDB', error, 'loadBaseline')
      return null
    }
  }

  return {
    loadSharedBaseline,
    async saveSharedBaseline(
      projectId: string,
      part: SnapshotPart,
      { lineage, ...fields }: Pick<SharedBaseline, 'data' | 'hash' | 'schemaVersion'> & { lineage?: unknown },
    ): Promise<void> {
      const baseline = {
        ...fields,
        lineage: readLineage(lineage),
        savedAt: Date.now(),
        hasSupplierRates: true,
        hasInsurance: true,
        hasLocations: true,
      }
      try {
        const transaction = (await database.open()).transaction('baselines', 'readwrite')
        transaction.store.put(baseline, keyOf(projectId, part))
        transaction.store.delete(markOf(projectId, part))
        await transaction.done
      } catch (error) {
        const invalidationCount = (failures.get(projectId) ?? 0) + 1
        failures.set(projectId, invalidationCount)
        if (invalidationCount === 1) {
          warn('Failed to save baseline to IndexedDB', error, 'saveBaseline', {
            projectId,
            invalidationCount,
          })
        }
        await markSharedBaselineInvalid(projectId, part)
      }
    },
    /** Answers whether nothing of it is left. */
    async clearSharedBaseline(
      projectId: string,
      parts: readonly SnapshotPart[] = ['project', 'budget'],
    ): Promise<boolean> {
      try {
        const transaction = (await database.open()).transaction('baselines', 'readwrite')
        for (const part of parts) {
          transaction.store.delete(keyOf(projectId, part))
          transaction.store.delete(markOf(projectId, part))
        }
        await transaction.done
        return true
      } catch (error) {
        warn('Failed to clear baseline from IndexedDB', error, 'clearBaseline')
        for (const part of parts) await markSharedBaselineInvalid(projectId, part)
        return false
      }
    },
  }
}
