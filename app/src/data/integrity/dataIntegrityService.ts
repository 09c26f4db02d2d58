import { isRecord, nowIso } from '@/shared/utils/plain'
import { list } from '@/shared/utils/shape'
import type { AppState, OpenRecord } from '@/types'
import { examineContent } from './contentExamination'
import type { Examination } from './examination'
import { examineIds } from './idExamination'
import { examineMaintenance } from './maintenanceExamination'
import { examineReferences, type ReferenceOptions } from './referenceExamination'
import { examineStructure } from './structureExamination'

const examinations = {
  structure: examineStructure,
  ids: examineIds,
  references: examineReferences,
  content: examineContent,
  maintenance: examineMaintenance,
} satisfies Record<string, (state: AppState, options: ReferenceOptions) => Examination>

type Category = keyof typeof examinations
const categories = Object.keys(examinations) as Category[]

export interface CheckResult {
  valid: boolean
  issues: string[]
  repairs: string[]
  count: number
}

export interface IntegrityReport {
  valid: boolean
  issues: string[]
  details: Record<Category, CheckResult>
  repairCount: number
  summary: string
}

export interface RepairResult {
  success: boolean
  message: string
  repairsMade: number
  repairs: string[]
  repairedState?: AppState
  error?: string
}

function check(category: Category, state: unknown, options: ReferenceOptions): CheckResult {
  if (!isRecord(state)) {
    const issues = category === 'structure' ? ['State is null or undefined'] : []
    return { valid: !issues.length, issues, repairs: [], count: 0 }
  }
  const { findings } = examinations[category](state as AppState, options)
  return {
    valid: !findings.length,
    issues: findings.map(({ issue }) => issue),
    repairs: findings.map(({ repair }) => repair),
    count: findings.length,
  }
}

/** Looks for damage in a state and says it in words; the state stays as it is. */
export function verifyDataIntegrity(state: unknown, options: ReferenceOptions = {}): IntegrityReport {
  const details = Object.fromEntries(
    categories.map((category) => [category, check(category, state, options)]),
  ) as Record<Category, CheckResult>
  const invalid = categories.filter((category) => !details[category].valid)
  const repairCount = categories.reduce((sum, category) => sum + details[category].count, 0)
  return {
    valid: !invalid.length,
    issues: invalid.flatMap((category) => [
      `[${category.toUpperCase()}] ${details[category].issues.length} issues found`,
      ...details[category].issues.map((issue) => `  - ${issue}`),
    ]),
    details,
    repairCount,
    summary: invalid.length
      ? `Found ${repairCount} issues across ${invalid.length} categories`
      : 'All data integrity checks passed',
  }
}

export interface RepairOptions extends ReferenceOptions {
  /** Clears links that lead nowhere. Only for a person who asked: what is not loaded yet looks missing. */
  repairReferences?: boolean
}

/** Mends what can be mended without removing any record. */
export function repairDataIntegrity(
  state: unknown,
  { repairReferences = false, ...options }: RepairOptions = {},
): RepairResult {
  try {
    let repairedState = (isRecord(state) ? state : {}) as AppState
    const repairs: string[] = []
    for (const category of categories) {
      if (category === 'references' && !repairReferences) continue
      const { findings, repaired } = examinations[category](repairedState, options)
      repairedState = repaired
      repairs.push(...findings.map(({ log }) => log))
    }
    const message = repairs.length
      ? `Successfully made ${repairs.length} repairs`
      : 'No repairs were needed - data is already clean'
    return { success: true, message, repairsMade: repairs.length, repairs, repairedState }
  } catch (cause) {
    const error = cause instanceof Error ? cause.message : String(cause)
    return { success: false, message: `Repair failed: ${error}`, repairsMade: 0, repairs: [], error }
  }
}

export interface DiagnosticOptions extends OpenRecord {
  appVersion?: string
}

/** Everything that support needs to look into a damaged state. */
export function buildDiagnosticExport(state: AppState, options: DiagnosticOptions = {}) {
  const sizeOf = (value: unknown) => list(value).length
  const gearCategories = list<OpenRecord>(state?.projects).flatMap((project) =>
    list<OpenRecord>(project?.categories),
  )
  const sum = (records: OpenRecord[], field: string) =>
    records.reduce((total, record) => total + sizeOf(record?.[field]), 0)
  return {
    metadata: {
      generatedAt: nowIso(),
      version: options.appVersion ?? 'unknown',
      userAgent: (typeof navigator !== 'undefined' && navigator.userAgent) || 'unknown',
      ...options,
    },
    stats: {
      projects: sizeOf(state?.projects),
      templates: sizeOf(state?.templates),
      contacts: sizeOf(state?.contacts),
      ownedGear: sizeOf(state?.ownedGear),
      deviceLibraryItems: sizeOf(state?.deviceLibrary?.items),
      totalCategories: gearCategories.length,
      totalItems: sum(gearCategories, 'items'),
      totalMaintenanceEntries: sum(list(state?.ownedGear), 'maintenance_schedule'),
    },
    integrity: verifyDataIntegrity(state),
    data: state,
  }
}
