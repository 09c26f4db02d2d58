import { isRecord } from '@/shared/utils/plain'
import { withFields } from '@/shared/utils/shape'
import type { ProjectSettings } from '@/types'

type InsuranceSettings = NonNullable<ProjectSettings['insuranceSettings']>

export const buildInsuranceToggles = (): InsuranceSettings => ({
  includeOwnedGear: true,
  includeSubRentals: true,
  includeRentalHouseGear: true,
})

/** Adds what is insured per provider, taken from the three older switches. */
export function migrateInsuranceSettings(value: unknown): InsuranceSettings {
  const settings: InsuranceSettings = isRecord(value) ? value : buildInsuranceToggles()
  const enabled = (toggle: unknown) => toggle !== false
  return withFields(settings, {
    owned: settings.owned ?? { enabled: enabled(settings.includeOwnedGear), ratePercent: null },
    rental: settings.rental ?? {
      enabled: enabled(settings.includeRentalHouseGear),
      ratePercent: null,
      estimatedValue: null,
    },
    subrental: settings.subrental ?? { enabled: enabled(settings.includeSubRentals) },
  })
}
