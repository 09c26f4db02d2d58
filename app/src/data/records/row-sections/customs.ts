import type { CustomsFields } from '@/types'
import { rowSection } from '../../recordSection'

declare module '@/types/gear' {
  interface GearRowSections extends CustomsFields {
    /** Counts before `quantity` for customs where it is set. */
    quantity_total?: number
    /** Of older versions, and only read. */
    weight_g?: number | null
    /** Other rows are packed in it. */
    isCase?: boolean
  }
}

export const customs = rowSection({
  shapes: { serial_numbers: 'texts', country_of_origin: 'text', hs_tariff_code: 'text', photo_url: 'text' },
})
