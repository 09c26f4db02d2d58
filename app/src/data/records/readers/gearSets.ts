import { mapRecords, oneOf, withFields, withRowIds } from '@/shared/utils/shape'
import { completeEntries, normalizeInsurancePolicy } from '../../normalizers/ownedGearNormalizer'
import { type GearSet, type GearSetItem, pricingModes } from '../gearSets'

const readItems = (items: unknown) =>
  withRowIds(
    mapRecords<GearSetItem>(items, (item) => item),
    ({ owned_gear_id }) => owned_gear_id,
  )

export default (stored: GearSet): GearSet =>
  withFields(stored, {
    items: readItems(stored.items),
    pricing_mode: oneOf(stored.pricing_mode, pricingModes, 'sum'),
    insurance_policies: completeEntries(stored.insurance_policies, normalizeInsurancePolicy, stored),
  })
