import type { CustomsFields } from '@/types'
import { rowSection } from '../../recordSection'

declare module '@/types/gear' {
  interface GearRowSections extends CustomsFields {
    /** Number of units for customs, which counts before `quantity` where it is set. */
    quantity_total?: number
    /** Weight in grams, as older versions had it; it is only read. */
    weight_g?: number | null
    /** The row is a case, in which other rows are packed. */
    isCase?: boolean
  }
}

export const customs = rowSection({
  shapes: { serial_numbers: 'texts', country_of_origin: 'text', hs_tariff_code: 'text', photo_url: 'text' },
})
