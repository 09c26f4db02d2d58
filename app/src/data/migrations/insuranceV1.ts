import type { OwnedGearItem } from '@/data/records/ownedGear'
import { generateId } from '@/shared/utils/generateId'
import { isRecord, nowIso } from '@/shared/utils/plain'
import { numberOrNull, oneOf, trimmedText } from '@/shared/utils/shape'
import type { AppState, Project } from '@/types'
import { buildInsuranceToggles } from '../normalizers/insuranceSettings'
import type { InsurancePolicy } from '../normalizers/ownedGearNormalizer'
import type { Migration } from './index'

export const INSURANCE_V1_VERSION = 9

/** The one policy that an item could have before it could have several. */
export function legacyInsuranceToPolicies(insurance: unknown): InsurancePolicy[] {
  if (!isRecord(insurance) || !(insurance.policyNumber || insurance.provider)) return []
  const now = nowIso()
  return [
    {
      id: generateId(),
      provider: trimmedText(insurance.provider),
      policy_number: trimmedText(insurance.policyNumber),
      coverage_amount: numberOrNull(insurance.coverage),
      annual_premium: null,
      policy_type: 'all-risk',
      expiry_date: typeof insurance.expiryDate === 'string' ? insurance.expiryDate : null,
      notes: '',
      created_at: now,
      updated_at: now,
    },
  ]
}

const completeOwnedGear = (item: OwnedGearItem): OwnedGearItem =>
  isRecord(item)
    ? {
        ...item,
        insurance_policies: Array.isArray(item.insurance_policies)
          ? item.insurance_policies
          : legacyInsuranceToPolicies(item.insurance),
        replacement_value: item.replacement_value ?? null,
        depreciation_method: oneOf(
          item.depreciation_method,
          ['straight-line', 'declining-balance', 'none'],
          'straight-line',
        ),
        depreciation_years: (numberOrNull(item.depreciation_years) ?? 0) > 0 ? item.depreciation_years : 5,
        country_of_origin: item.country_of_origin ?? null,
        hs_tariff_code: item.hs_tariff_code ?? null,
        weight_kg: item.weight_kg ?? null,
      }
    : item

const addToggles = (project: Project): Project =>
  !isRecord(project) || project.settings?.insuranceSettings
    ? project
    : { ...project, settings: { ...project.settings, insuranceSettings: buildInsuranceToggles() } }

export function migrateToInsuranceV1({ ownedGear, projects }: AppState): Partial<AppState> {
  if (!Array.isArray(ownedGear)) return {}
  return {
    ownedGear: ownedGear.map(completeOwnedGear),
    projects: Array.isArray(projects) ? projects.map(addToggles) : [],
  }
}

/** Lets own gear have several insurance policies in place of one. */
export default { version: INSURANCE_V1_VERSION, migrate: migrateToInsuranceV1 } satisfies Migration
