import type { Agreement } from '@/data/records/customAgreements'
import type { CustomAgreementConfig, TimesheetProject } from '@/data/records/timesheetProjects'
import { isGoverned } from './overtimeConditionsSync'

/** A collective agreement that comes with the application. */
export interface BuiltInAgreement extends Agreement {
  name: string
  /** "DE" */
  country: string
  /** Figures that the agreement's summary leaves open: usual ones stand in, and people are told to check them. */
  assumed: readonly (keyof Agreement)[]
  /** The levels into which the agreement sorts work, the lowest first. */
  levels?: readonly string[]
  /** Which level a role has, and where the agreement says so. */
  rolesByLevel?: readonly { role: string; level: string; source: string }[]
}

const modules = import.meta.glob<{ agreement: BuiltInAgreement }>('./agreements/*.ts', { eager: true })

/** All collective agreements, collected from the files beside this one. */
export const builtInAgreements: readonly BuiltInAgreement[] = Object.values(modules)
  .map(({ agreement }) => agreement)
  .sort((a, b) => a.country.localeCompare(b.country) || a.name.localeCompare(b.name))

/** The agreement that a contract or timesheet names; undefined for an own one or none. */
export const findBuiltInAgreement = (id: string | null | undefined): BuiltInAgreement | undefined =>
  builtInAgreements.find((agreement) => agreement.id === id)

/** The level that an agreement gives a role; empty where it names none. */
export function levelOfRole(agreement: BuiltInAgreement | undefined, role = ''): string {
  const plain = (text: string) => text.trim().toLowerCase()
  return agreement?.rolesByLevel?.find((row) => plain(row.role) === plain(role))?.level ?? ''
}

/** The rules that somebody wrote down for one engagement alone. */
function ownRules({ overtimeTiersDaily = [], ...config }: CustomAgreementConfig): Agreement {
  return { id: '__none__', ...config, overtimeTiers: { daily: overtimeTiersDaily } }
}

/** The rules that govern an engagement; null where it names an agreement that is gone. */
export function resolveAgreement(
  project: Pick<TimesheetProject, 'agreementId' | 'customAgreementConfig'>,
  customAgreements: readonly Agreement[] = [],
): Agreement | null {
  if (!isGoverned(project)) return ownRules(project.customAgreementConfig ?? {})
  const { agreementId } = project
  return findBuiltInAgreement(agreementId) ?? customAgreements.find(({ id }) => id === agreementId) ?? null
}
