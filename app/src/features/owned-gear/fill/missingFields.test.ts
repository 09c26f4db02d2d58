import { expect, it } from 'vitest'
import type { InsurancePolicy } from '@/data/insurance'
import type { ListedGear } from '@/shared/hooks/device/useListedGear'
import { lacks, missingFields } from './missingFields'

it.each([
  [1, false],
  [2, true],
])(
  'asks for no policy of gear that is insured with its set: of %d units, one is in it',
  (quantity, isMissing) => {
    const kit = {
      id: 's',
      insurance_export_as_set: true,
      insurance_policies: [{ id: 'p' } as InsurancePolicy],
      items: [{ id: 'm', owned_gear_id: 'lens', quantity: 1 }],
    }
    const field = missingFields.find(({ key }) => key === 'insurance_policies')
    expect(field && lacks({ id: 'lens', quantity } as ListedGear, field, [kit])).toBe(isMissing)
  },
)
