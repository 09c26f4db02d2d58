/** What the tax adviser has given the business, and where its books differ from the SKR04. */
export interface DatevConfig {
  beraterNr?: string | null
  mandantNr?: string | null
  /** YYYYMMDD, of which day and month count. */
  wirtschaftsjahrBeginn?: string | null
  sachkontenlaenge?: number | null
  /** Accounts by their role in `data/datev/accountMap`. */
  accountMap?: Readonly<Record<string, string>> | null
}
