/*
 * Takes over everything from the 2025 form except year and source.
 */
import { type VatForm, vatForm2025 } from './vatForm2025'

export const vatForm2026: VatForm = {
  ...vatForm2025,
  year: 2026,
  source: 'Umsatzsteuer-Voranmeldung 2026 (USt 1 A)',
}
