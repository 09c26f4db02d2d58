import {
  mapRecords,
  numberOrNull,
  oneOf,
  texts,
  withFields,
  withRowIds,
  withShapes,
} from '@/shared/utils/shape'
import {
  completeEntries,
  normalizeGearComponent,
  normalizeInsurancePolicies,
  normalizeInsurancePolicy,
  normalizeMaintenanceEntry,
  normalizeWearLogEntry,
} from '../../normalizers/ownedGearNormalizer'
import { depreciationMethods, type OwnedGearItem } from '../ownedGear'

const fields = {
  label: 'text',
  name: 'text',
  model: 'text',
  manufacturer: 'text',
  details: 'text',
  notes: 'text',
  personal_shareable_rental_label: 'text',
  serial_number: 'text',
  purchase_date: 'text',
  condition: 'text',
  status: 'text',
  category_override: 'text',
  photo_url: 'text',
  asset_tag: 'text',
} as const

type UnitsApart = NonNullable<OwnedGearItem['units_apart']>[number]

const years = (value: unknown) => {
  const known = numberOrNull(value)
  return known !== null && known > 0 ? known : 5
}

export default (stored: OwnedGearItem): OwnedGearItem =>
  withFields(withShapes(stored, fields), {
    depreciation_method: oneOf(stored.depreciation_method, depreciationMethods, 'straight-line'),
    depreciation_years: years(stored.depreciation_years),
    serial_numbers: texts(stored.serial_numbers),
    purchase_dates: texts(stored.purchase_dates),
    ...(stored.units_apart && {
      units_apart: mapRecords<UnitsApart>(stored.units_apart, (part) =>
        withFields(part, { count: numberOrNull(part.count) ?? 1 }),
      ),
    }),
    condition_log: withRowIds(mapRecords(stored.condition_log, (entry) => entry)),
    scratch_sheet_versions: withRowIds(mapRecords(stored.scratch_sheet_versions, (entry) => entry)),
    // An empty list says that the last policy was removed: the single one of older versions must not come back.
    insurance_policies: Array.isArray(stored.insurance_policies)
      ? completeEntries(stored.insurance_policies, normalizeInsurancePolicy, stored)
      : normalizeInsurancePolicies(stored),
    maintenance_schedule: completeEntries(stored.maintenance_schedule, normalizeMaintenanceEntry, stored),
    components: completeEntries(stored.components, normalizeGearComponent, stored),
    wear_log: completeEntries(stored.wear_log, normalizeWearLogEntry, stored),
  })
