/*
 * Builds an example paper for one kind of document, in the payload form that the adapters make
 * from records. The dates come from the paper's own creation time, the sender's details are laid
 * over those of an invented seller, and customer, lines and dates go into one common record. Each
 * kind adds its number to that record and passes through its own adapter, and project and
 * signature are then set on whatever comes back.
 */
import { dayNumber, toDay } from '@common/wallTime'
import type { DocKind } from '@/data/pdf-templates'
import type { PaperSeller } from '@/data/records/invoicePapers'
import type { InvoiceLineItem } from '@/data/records/invoices'
import { invoicePayloadToComposerPayload } from '../invoice/invoicePayloadToComposerPayload'
import type { Paper } from '../pdfDocument'
import { deliveryNoteToComposerPayload } from '../sales/adapters/deliveryNote'
import { mahnungToComposerPayload } from '../sales/adapters/mahnung'
import { orderConfirmationToComposerPayload } from '../sales/adapters/orderConfirmation'
import { quoteToComposerPayload } from '../sales/adapters/quote'
import type { SalesSource } from '../sales/adapters/salesRecord'
import type { ComposerPayload } from '../sales/composerPayload'

/** Whoever designs a layout sees their own name in it, where they have told it. */
export type SampleSender = Omit<SalesSource<unknown>, 'record' | 'letter'>

/**
 * Fills the gaps in what the sender has told. A field left empty here stays empty in the sample
 * unless the sender has it.
 */
const somebody: PaperSeller = {
  companyName: 'Mira Vehling',
  contactPerson: 'Mira Vehling',
  street: 'Lindenhof 3',
  postalCode: '24103',
  city: 'Kiel',
  countryCode: 'DE',
  email: 'mira@vehling.example',
  phone: '0431 555 01 42',
  steuernummer: '20/418/07263',
  ustIdNr: 'DE000123450',
  iban: 'DE59 2109 9900 0004 1907 26',
  bic: 'FOERDE21XXX',
  legalNotice: 'Mira Vehling, Lindenhof 3, 24103 Kiel',
}

const customerSnapshot = {
  name: 'Fjordlys Film GmbH',
  contact: 'Grete Fjordal',
  street: 'Speicherweg 8',
  postalCode: '20457',
  city: 'Hamburg',
  countryCode: 'DE',
  customerNumber: 'K-1042',
  ustIdNr: 'DE123456789',
  customerType: 'business' as const,
  projectNameAtCreation: 'Kaltes Ufer',
}

/**
 * The lines cover different units, a discount and two tax rates. By their numbers they come to 10
 * × 480 = 4,800, then 5 × 48 = 240 less 10 % = 216, both at 19 %, and 3 × 24.50 = 73.50 at 7 %.
 */
function sampleLines({ t }: Pick<Paper, 't'>): InvoiceLineItem[] {
  // The translated description doubles as the id, so ids are unique only while the three texts
  // differ in a language.
  const line = (description: string, quantity: number, unit: string, unitPrice: number) => ({
    id: description,
    description,
    quantity,
    unit,
    unitPrice,
    taxRate: 19,
  })
  return [
    line(t('layoutDesigner.sample.days', 'Shooting days, 1st AC'), 10, 'day', 480),
    {
      ...line(t('layoutDesigner.sample.overtime', 'Overtime'), 5, 'hour', 48),
      lineDiscountType: 'percent' as const,
      lineDiscountValue: 10,
    },
    { ...line(t('layoutDesigner.sample.scripts', 'Printed scripts'), 3, 'pcs', 24.5), taxRate: 7 },
  ]
}

/** A paper of each kind in which every block has something to say. */
export function samplePaper(docKind: DocKind, paper: Paper, sender: SampleSender): ComposerPayload {
  // Only the date part of the ISO time counts: 2026-03-05T10:00:00Z gives 2026-03-05, and two
  // weeks later is 2026-03-19.
  const today = paper.createdAt.slice(0, 10)
  const later = toDay(dayNumber(today) + 14)
  const lineItems = sampleLines(paper)
  // Empty values are dropped first, as the later spread would let them wipe out the sample's. A
  // sender with a name but an empty IBAN shows their name beside the sample IBAN.
  const known = Object.entries(sender.seller ?? {}).filter(([, value]) => value)
  const source = { ...sender, seller: { ...somebody, ...Object.fromEntries(known) } }
  const common = {
    customerSnapshot,
    currency: 'EUR',
    customerReference: 'KU-26-118',
    taxTreatment: 'standard' as const,
    linkedProjectName: 'Kaltes Ufer',
    issueDate: today,
    validUntil: later,
    leistungsdatumStart: today,
    leistungsdatumEnd: later,
    lineItems,
  }
  const year = today.slice(0, 4)
  // Serves two kinds: the invoice itself, and the reminder, which carries the invoice that it is
  // about.
  const invoice = {
    ...common,
    id: 'sample',
    invoiceNumber: `RE-${year}-0007`,
    invoiceDate: today,
    dueDate: later,
    skonto: { percent: 2, withinDays: 7 },
  }
  // There is no default, so a new kind needs a case here: without one the payload would be
  // undefined.
  const payload = (() => {
    switch (docKind) {
      case 'invoice':
        return invoicePayloadToComposerPayload(
          {
            invoice,
            contents: {
              seller: source.seller,
              accentColor: source.accentColor ?? null,
              linked_project_name: 'Kaltes Ufer',
            },
            logo: source.logo,
          },
          paper,
        )
      case 'quote':
        return quoteToComposerPayload(
          { ...source, record: { ...common, quoteNumber: `AN-${year}-0012` } },
          paper,
        )
      case 'orderConfirmation':
        return orderConfirmationToComposerPayload(
          { ...source, record: { ...common, orderConfirmationNumber: `AB-${year}-0005` } },
          paper,
        )
      case 'deliveryNote': {
        const record = { ...common, deliveryNoteNumber: `LS-${year}-0005`, deliveredAt: today }
        return deliveryNoteToComposerPayload({ ...source, record }, paper)
      }
      case 'mahnung': {
        // SampleSender leaves out the letter, so the reminder gets its texts here; they are looked
        // up in the paper's language.
        const letter = {
          greeting: [paper.t('layoutDesigner.sample.reminder', 'We have not received your payment yet.')],
          closing: [paper.t('layoutDesigner.sample.payNow', 'Please transfer the amount within seven days.')],
        }
        return mahnungToComposerPayload(
          { ...source, letter, record: { mahnung: { sentAt: today }, invoice } },
          paper,
        )
      }
    }
  })()
  // Spread after the payload, this replaces any project that an adapter has set, so all kinds show
  // the same one.
  const project = { name: 'Kaltes Ufer', code: 'KU-26', shootingDates: '2. – 14.2.' }
  return { ...payload, project, signature: source.signature }
}
