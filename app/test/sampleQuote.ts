import type { QuoteDocument } from '@/data/pdf/quote/quoteDocument'
import type { Quote, QuoteLineItem } from '@/data/records/customerQuotes'
import { sampleContents } from './sampleInvoices'

const line = (id: string, description: string, unitPrice: number, more: Partial<QuoteLineItem> = {}) => ({
  id,
  description,
  unitPrice,
  kind: 'regular' as const,
  quantity: 3,
  unit: 'Tag',
  taxRate: 19,
  ...more,
})

/** A quote with lines of all kinds. The first two count: 1,710.00. */
export const sampleQuote = (given: Partial<Quote> = {}): Quote => ({
  id: 'quote',
  status: 'sent',
  sentAt: '2026-02-19T18:30:00.000Z',
  quoteNumber: 'ANG-2026-0009',
  issueDate: '2026-02-19',
  validUntil: '2026-03-05',
  leistungsdatumStart: '2026-03-02',
  leistungsdatumEnd: '2026-03-04',
  customerSnapshot: {
    name: 'Halligkind Film GmbH',
    contact: 'Jorid Petersen',
    street: 'Am Siel 14',
    postalCode: '25813',
    city: 'Husum',
    countryCode: 'DE',
    customerType: 'business',
  },
  lineItems: [
    line('ac', '1st AC, A-Cam\nGage je bis 10 Stunden', 480),
    line('kit', 'Fokus-Kit mit Wagen\nFunkschärfe, 2 Monitore', 90),
    line('sum', '', 0, { kind: 'subtotal' }),
    line('vintage', 'Vintage-Objektive', 210, { kind: 'alternative', alternativeGroupId: 'lenses' }),
    line('modern', 'Moderne Objektive', 160, { kind: 'alternative', alternativeGroupId: 'lenses' }),
    line('monitor', 'Monitor für die Regie\n17 Zoll, mit Funk', 45, { kind: 'optional' }),
    line('text', 'Fahrt und Hotel nach Beleg.', 0, { kind: 'freetext' }),
  ],
  ...given,
})

/** All that the paper of a quote needs. */
export const sampleQuotePaper = (quote: Quote): QuoteDocument => ({
  quote,
  seller: sampleContents.seller ?? {},
  projectName: 'Sturmtief',
})
