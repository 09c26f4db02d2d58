import type { DateOrder } from './dates'

/** Which column holds what. */
export interface ColumnMapping {
  bookingDate?: string
  /** Signed; or in its place two columns, one for each direction. */
  amount?: string
  debitColumn?: string
  creditColumn?: string
  counterparty?: string
  /** Who paid, where the bank names both sides: it counts for money in, and `counterparty` for money out. */
  payer?: string
  purpose?: string
  counterpartyIban?: string
  currency?: string
  valueDate?: string
  endToEndId?: string
  providerTxId?: string
  /** The fee, which comes on top of the amount. */
  fee?: string
  /** Says whether a line is booked. */
  state?: string
  accountIban?: string
  /** What comes first in "04/03/2026", where the file alone doesn't tell. */
  dateOrder?: DateOrder
}

export interface BankPreset {
  name: string
  mapping: ColumnMapping
  /** Takes name and text out of the one column that has both. */
  purposeForm?: RegExp
  /** Two banks have the same columns, and only one of them fills this one. */
  isFilled?: string
}

const deutscheBank: ColumnMapping = {
  bookingDate: 'Buchungstag',
  valueDate: 'Wert',
  currency: 'Währung',
  purpose: 'Verwendungszweck',
  counterparty: 'Begünstigter / Auftraggeber',
  counterpartyIban: 'IBAN / Kontonummer',
  endToEndId: 'Kundenreferenz',
}

/** A file belongs to the first bank whose columns it has all. */
export const bankPresets: readonly BankPreset[] = [
  {
    name: 'Sparkasse',
    mapping: {
      bookingDate: 'Buchungstag',
      valueDate: 'Valutadatum',
      amount: 'Betrag',
      currency: 'Waehrung',
      counterparty: 'Beguenstigter/Zahlungspflichtiger',
      counterpartyIban: 'Kontonummer/IBAN',
      purpose: 'Verwendungszweck',
      endToEndId: 'Kundenreferenz (End-to-End)',
      state: 'Info',
      accountIban: 'Auftragskonto',
    },
  },
  {
    name: 'Volksbank',
    mapping: {
      bookingDate: 'Buchungstag',
      valueDate: 'Valutadatum',
      amount: 'Betrag',
      currency: 'Waehrung',
      counterparty: 'Name Zahlungsbeteiligter',
      counterpartyIban: 'IBAN Zahlungsbeteiligter',
      purpose: 'Verwendungszweck',
      accountIban: 'IBAN Auftragskonto',
    },
  },
  {
    name: 'Commerzbank',
    mapping: {
      bookingDate: 'Buchungstag',
      valueDate: 'Wertstellung',
      amount: 'Betrag',
      currency: 'Währung',
      purpose: 'Buchungstext',
      accountIban: 'IBAN Kontoinhaber',
    },
    purposeForm: /^(?<purpose>.*?)(?:\s+End-to-End-Ref\.:\s*(?<endToEndId>\S+).*)?$/s,
  },
  {
    name: 'Postbank',
    mapping: { ...deutscheBank, amount: 'Betrag' },
    isFilled: 'Betrag',
  },
  {
    name: 'Deutsche Bank',
    mapping: { ...deutscheBank, debitColumn: 'Soll', creditColumn: 'Haben' },
  },
  {
    name: 'DKB',
    mapping: {
      bookingDate: 'Buchungsdatum',
      valueDate: 'Wertstellung',
      amount: 'Betrag (€)',
      state: 'Status',
      payer: 'Zahlungspflichtige*r',
      counterparty: 'Zahlungsempfänger*in',
      counterpartyIban: 'IBAN',
      purpose: 'Verwendungszweck',
      endToEndId: 'Kundenreferenz',
    },
  },
  {
    name: 'comdirect',
    mapping: {
      bookingDate: 'Buchungstag',
      valueDate: 'Wertstellung (Valuta)',
      amount: 'Umsatz in EUR',
      purpose: 'Buchungstext',
    },
    purposeForm:
      /^(?:(?:Auftraggeber|Empfänger):\s*(?<counterparty>.*?)\s*)?(?:Buchungstext:\s*(?<purpose>.*))?$/s,
  },
  {
    name: 'ING',
    mapping: {
      bookingDate: 'Buchung',
      valueDate: 'Wertstellungsdatum',
      amount: 'Betrag',
      currency: 'Währung',
      counterparty: 'Auftraggeber/Empfänger',
      purpose: 'Verwendungszweck',
    },
  },
  {
    name: 'HypoVereinsbank',
    mapping: {
      bookingDate: 'Buchungsdatum',
      valueDate: 'Valuta',
      amount: 'Betrag',
      currency: 'Waehrung',
      counterparty: 'Empfaenger 1',
      purpose: 'Verwendungszweck',
    },
  },
  {
    name: 'N26',
    mapping: {
      bookingDate: 'Booking Date',
      valueDate: 'Value Date',
      amount: 'Amount (EUR)',
      counterparty: 'Partner Name',
      counterpartyIban: 'Partner Iban',
      purpose: 'Payment Reference',
    },
  },
  {
    name: 'Revolut',
    mapping: {
      bookingDate: 'Completed Date',
      amount: 'Amount',
      fee: 'Fee',
      currency: 'Currency',
      purpose: 'Description',
      state: 'State',
    },
  },
  {
    name: 'Wise',
    mapping: {
      bookingDate: 'Date',
      amount: 'Amount',
      currency: 'Currency',
      purpose: 'Payment Reference',
      payer: 'Payer Name',
      counterparty: 'Payee Name',
      counterpartyIban: 'Payee Account Number',
      providerTxId: 'TransferWise ID',
    },
  },
  {
    name: 'Trade Republic',
    mapping: {
      bookingDate: 'date',
      amount: 'amount',
      currency: 'currency',
      purpose: 'payment_reference',
      counterparty: 'counterparty_name',
      counterpartyIban: 'counterparty_iban',
      providerTxId: 'transaction_id',
    },
  },
]
