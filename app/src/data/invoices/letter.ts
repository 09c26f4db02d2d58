/*
 * Writes the subject and text of the mail that a paper is attached to. The kind of paper picks a
 * word, which is filled into the standard sentences along with the caller's variables. Own texts
 * replace those sentences where they fit, and cancellations and corrections keep only the own
 * signature.
 */
import type { Invoice } from '@/data/records/invoices'
import { fillVariables } from './emailVariables'

type Language = 'de' | 'en'

const words = {
  subject: { de: '{{paper}} {{invoiceNumber}}', en: '{{paper}} {{invoiceNumber}}' },
  greeting: { de: 'Guten Tag,', en: 'Hello,' },
  opening: {
    de: 'anbei erhalten Sie die {{paper}} {{invoiceNumber}} über {{total}}.',
    en: 'Please find attached the {{paper}} {{invoiceNumber}} for {{total}}.',
  },
  end: { de: 'Mit freundlichen Grüßen\n{{senderName}}', en: 'Kind regards\n{{senderName}}' },
  invoice: { de: 'Rechnung', en: 'invoice' },
  cancellation: { de: 'Stornorechnung', en: 'cancellation' },
  correction: { de: 'Rechnungskorrektur', en: 'invoice correction' },
} satisfies Record<string, Record<Language, string>>

const capitalized = (text: string) => text.charAt(0).toUpperCase() + text.slice(1)

interface Letter {
  subject: string
  text: string
}

/** The mail that brings a paper: in the own words of the business, where it has some for it. */
export function buildInvoiceLetter(
  { isStorno, isCreditNote, total }: Invoice,
  texts: Partial<Record<'subject' | 'intro' | 'dueDateSentence' | 'signatureLine', string>>,
  variables: Readonly<Record<string, string>>,
  language: Language,
): Letter {
  const isReversal = isStorno || isCreditNote
  // The cancellation is checked first, so it wins where both flags are set.
  const kind = isStorno ? 'cancellation' : isCreditNote ? 'correction' : 'invoice'
  const values = { ...variables, paper: words[kind][language] }
  const standard = (name: 'subject' | 'greeting' | 'opening' | 'end') =>
    fillVariables(words[name][language], values)
  const {
    subject,
    intro = '',
    dueDateSentence,
    signatureLine,
  } = isReversal ? { ...texts, subject: '', intro: '', dueDateSentence: '' } : texts
  // What ends in a colon leads to the lines of the paper.
  const opening = intro && !intro.endsWith(':') ? intro : standard('opening')
  // A total of exactly 0 drops the due date sentence, while a missing total keeps it. Filtering
  // removes empty parts before joining, so no blank paragraphs appear.
  return {
    subject: subject || capitalized(standard('subject')),
    text: [standard('greeting'), opening, total !== 0 && dueDateSentence, signatureLine || standard('end')]
      .filter(Boolean)
      .join('\n\n'),
  }
}
