/** A row of the Anlage EÜR. */
export interface EuerRowKind {
  code: string
  section: 'income' | 'expense'
  /** How the form names the row. */
  label: string
  /** What categories call it that name a line of the form. */
  line?: string
  /** For categories that name no line of the form: their accounts in the SKR04. */
  accounts?: readonly string[]
}

const income = (code: string, label: string): EuerRowKind => ({ code, section: 'income', label })
const expense = (code: string, label: string, accounts: string[] = [], line?: string): EuerRowKind => ({
  code,
  section: 'expense',
  label,
  accounts,
  ...(line && { line }),
})

export const otherCosts = 'other'

/** The rows in the order of the form. */
export const euerRows: readonly EuerRowKind[] = [
  income('BMF-14', 'Betriebseinnahmen als umsatzsteuerlicher Kleinunternehmer'),
  income('BMF-11', 'Umsatzsteuerpflichtige Betriebseinnahmen'),
  income('BMF-12', 'Umsatzsteuerfreie und nicht umsatzsteuerbare Betriebseinnahmen'),
  income('BMF-16', 'Vereinnahmte Umsatzsteuer'),
  income('vatRefunded', 'Vom Finanzamt erstattete Umsatzsteuer'),
  income('BMF-15', 'Veräußerung von Anlagevermögen'),
  income('BMF-13', 'Entnahme von Anlagevermögen'),
  expense('BMF-22', 'Waren, Rohstoffe und Hilfsstoffe', ['5300', '5400']),
  expense('BMF-23', 'Bezogene Fremdleistungen', ['5900', '5923', '5925']),
  expense('BMF-26', 'Ausgaben für eigenes Personal', ['6000', '6110', '6130'], '27'),
  expense('29', 'Absetzung für Abnutzung (AfA)', ['6200', '6220'], '29'),
  expense('31', 'Geringwertige Wirtschaftsgüter', ['6260'], '31'),
  expense('pool', 'Auflösung von Sammelposten', ['6264']),
  expense('BMF-31', 'Restbuchwert der ausgeschiedenen Anlagegüter'),
  expense('rooms', 'Miete und Pacht für Geschäftsräume', ['6310', '6325']),
  expense('phone', 'Telekommunikation', ['6805', '6810']),
  expense('travel', 'Übernachtungs- und Reisenebenkosten', ['6650', '6670', '6680']),
  expense('training', 'Fortbildung', ['6821']),
  expense('advice', 'Rechts- und Steuerberatung, Buchführung', ['6825', '6827', '6830']),
  expense('hire', 'Miete und Leasing beweglicher Wirtschaftsgüter', ['6835']),
  expense('repairs', 'Instandhaltung, Wartung und Reparatur', ['6470']),
  expense('fees', 'Beiträge, Gebühren, Abgaben und Versicherungen', ['6400', '6420']),
  expense('software', 'Laufende EDV-Kosten', ['6495']),
  expense('office', 'Arbeitsmittel: Bürobedarf, Porto, Fachliteratur', ['6800', '6815']),
  expense('advertising', 'Werbung', ['6600']),
  expense('interest', 'Schuldzinsen', ['7300']),
  expense('inputVat', 'Gezahlte Vorsteuer'),
  expense('vatPaid', 'An das Finanzamt gezahlte Umsatzsteuer', ['3820']),
  expense(otherCosts, 'Übrige unbeschränkt abziehbare Betriebsausgaben'),
  expense('gifts', 'Geschenke', ['6610']),
  expense('43', 'Bewirtung, abziehbarer Teil', ['6640'], '43'),
  expense('meals', 'Verpflegungsmehraufwand', ['6674']),
  expense('vehicleFixed', 'Fahrzeuge: Steuern, Versicherungen und Maut', ['6520', '7685']),
  expense('vehicle', 'Fahrzeuge: sonstige Fahrtkosten', ['6530', '6540', '6595']),
]
