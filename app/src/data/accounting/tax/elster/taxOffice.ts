import { cleanTaxNumber, type TaxPayer } from './taxPayer'

/** Four digits: named in the settings, or the beginning of a tax number with 13. Shorter ones begin with another number. */
export function taxOfficeOf({ elster, steuernummer }: TaxPayer, operation: string): string {
  const digits = cleanTaxNumber(steuernummer)
  const office = elster?.bundesfinanzamtsnummer || (digits.length === 13 ? digits.slice(0, 4) : '')
  if (!/^\d{4}$/.test(office)) {
    throw new Error(
      `${operation}: cannot resolve the 4-digit Finanzamt (set elster.bundesfinanzamtsnummer or a 13-digit Steuernummer)`,
    )
  }
  return office
}
