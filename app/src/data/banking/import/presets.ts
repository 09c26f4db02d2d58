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
  /** Who was paid, and what for, where the bank leaves the columns above empty, as for cards. */
  otherName?: string
  otherPurpose?: string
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
  /** Takes name and text out of the one column that has both; `older` is the name as an older version took it. */
  purposeForm?: RegExp
  /** Two banks have the same columns, and only one of them fills this one. */
  isFilled?: string
  /** What was bought stands above 0, and what came back below it. */
  isReversed?: true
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

/** What a mapping names: all but the order of the dates. */
export const columnsIn = ({ dateOrder: _, ...columns }: ColumnMapping): string[] => Object.values(columns)

const sparkasse: ColumnMapping = {
  bookingDate: 'Buchungstag',
  valueDate: 'Valutadatum',
  amount: 'Betrag',
  currency: 'Waehrung',
  counterparty: 'Beguenstigter/Zahlungspflichtiger',
  purpose: 'Verwendungszweck',
  state: 'Info',
  accountIban: 'Auftragskonto',
}

const dkb: ColumnMapping = {
  bookingDate: 'Buchungsdatum',
  valueDate: 'Wertstellung',
  amount: 'Betrag (€)',
  state: 'Status',
  payer: 'Zahlungspflichtige*r',
  counterparty: 'Zahlungsempfänger*in',
  purpose: 'Verwendungszweck',
}

const ing: ColumnMapping = {
  bookingDate: 'Buchung',
  valueDate: 'Wertstellungsdatum',
  amount: 'Betrag',
  currency: 'Währung',
  counterparty: 'Auftraggeber/Empfänger',
  purpose: 'Verwendungszweck',
}

const commerzbank: ColumnMapping = {
  bookingDate: 'Buchungstag',
  valueDate: 'Wertstellung',
  amount: 'Betrag',
  currency: 'Währung',
  purpose: 'Buchungstext',
  accountIban: 'IBAN Kontoinhaber',
}
const commerzbankForm = /^(?<purpose>.*?)(?:\s+End-to-End-Ref\.:\s*(?<endToEndId>\S+).*)?$/s

const revolutInGerman: ColumnMapping = {
  bookingDate: 'Datum des Abschlusses',
  amount: 'Betrag',
  fee: 'Gebühr',
  currency: 'Währung',
  purpose: 'Beschreibung',
}

/**
 * A file belongs to the first bank whose columns it has all, in whichever spelling. A bank that has changed its columns,
 * or has others for cards and in another language, stands here several times.
 */
export const bankPresets: readonly BankPreset[] = [
  {
    name: 'Sparkasse',
    mapping: {
      ...sparkasse,
      counterpartyIban: 'Kontonummer/IBAN',
      endToEndId: 'Kundenreferenz (End-to-End)',
    },
  },
  { name: 'Sparkasse', mapping: { ...sparkasse, counterpartyIban: 'Kontonummer' } },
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
    name: 'Volksbank',
    mapping: {
      bookingDate: 'Buchungstag',
      valueDate: 'Valuta',
      amount: 'Umsatz',
      currency: 'Währung',
      counterparty: 'Empfänger/Zahlungspflichtiger',
      counterpartyIban: 'IBAN',
      purpose: 'Vorgang/Verwendungszweck',
    },
  },
  { name: 'Commerzbank', mapping: commerzbank, purposeForm: commerzbankForm },
  {
    name: 'Commerzbank',
    mapping: { ...commerzbank, accountIban: 'IBAN Auftraggeberkonto' },
    purposeForm: commerzbankForm,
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
    name: 'Deutsche Bank',
    mapping: {
      bookingDate: 'Booking date',
      valueDate: 'Value date',
      currency: 'Currency',
      purpose: 'Payment Details',
      counterparty: 'Beneficiary / Originator',
      counterpartyIban: 'IBAN / Account Number',
      endToEndId: 'Customer Reference',
      debitColumn: 'Debit',
      creditColumn: 'Credit',
      dateOrder: 'month',
    },
  },
  { name: 'DKB', mapping: { ...dkb, counterpartyIban: 'IBAN', endToEndId: 'Kundenreferenz' } },
  { name: 'DKB', mapping: dkb },
  {
    name: 'DKB',
    mapping: {
      bookingDate: 'Buchungstag',
      valueDate: 'Wertstellung',
      amount: 'Betrag (EUR)',
      counterparty: 'Auftraggeber / Begünstigter',
      counterpartyIban: 'Kontonummer',
      purpose: 'Verwendungszweck',
      endToEndId: 'Kundenreferenz',
    },
  },
  {
    name: 'DKB',
    mapping: {
      bookingDate: 'Belegdatum',
      valueDate: 'Wertstellung',
      amount: 'Betrag (€)',
      state: 'Status',
      counterparty: 'Beschreibung',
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
      /^(?:(?:Auftraggeber|Empfänger):\s*(?<older>(?<counterparty>.*?)(?:\s*Kto\/IBAN:\s*(?<iban>\S+))?(?:\s*BLZ\/BIC:\s*\S+)?)\s*)?(?:Buchungstext:\s*(?<purpose>.*))?$/s,
  },
  {
    name: 'comdirect',
    mapping: {
      bookingDate: 'Buchungstag',
      valueDate: 'Umsatztag',
      amount: 'Umsatz in EUR',
      purpose: 'Buchungstext',
      providerTxId: 'Referenz',
    },
  },
  { name: 'ING', mapping: ing },
  { name: 'ING', mapping: { ...ing, valueDate: 'Valuta' } },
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
    name: 'N26',
    mapping: {
      bookingDate: 'Date',
      amount: 'Amount (EUR)',
      counterparty: 'Payee',
      counterpartyIban: 'Account number',
      purpose: 'Payment reference',
    },
  },
  {
    name: 'N26',
    mapping: {
      bookingDate: 'Datum',
      amount: 'Betrag (EUR)',
      counterparty: 'Empfänger',
      counterpartyIban: 'Kontonummer',
      purpose: 'Verwendungszweck',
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
  { name: 'Revolut', mapping: { ...revolutInGerman, state: 'Status' } },
  { name: 'Revolut', mapping: { ...revolutInGerman, state: 'State' } },
  {
    name: 'Revolut',
    mapping: {
      bookingDate: 'Date completed (UTC)',
      amount: 'Total amount',
      currency: 'Payment currency',
      counterparty: 'Description',
      counterpartyIban: 'Beneficiary IBAN',
      purpose: 'Reference',
      state: 'State',
      providerTxId: 'ID',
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
      otherName: 'Merchant',
      otherPurpose: 'Description',
      providerTxId: 'TransferWise ID',
    },
  },
  {
    name: 'American Express',
    mapping: { bookingDate: 'Datum', amount: 'Betrag', counterparty: 'Beschreibung' },
    isFilled: 'Karteninhaber',
    isReversed: true,
  },
  {
    name: 'American Express',
    mapping: { bookingDate: 'Date', amount: 'Amount', counterparty: 'Description', dateOrder: 'month' },
    isFilled: 'Card Member',
    isReversed: true,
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
      otherName: 'name',
      otherPurpose: 'description',
      providerTxId: 'transaction_id',
    },
  },
]
