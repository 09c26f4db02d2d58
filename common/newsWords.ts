interface Wording {
  title: string
  message: string
}
type InBoth = Record<'en' | 'de', Wording>

interface CopiedCard {
  cardLabel: string
  status: string
  drives: number
}

const copiedCard = ({ cardLabel, status, drives }: CopiedCard): InBoth =>
  status === 'completed'
    ? {
        en: {
          title: `${cardLabel} is copied`,
          message: drives > 1 ? `It is on ${drives} drives.` : 'There is one copy only.',
        },
        de: {
          title: `${cardLabel} ist kopiert`,
          message: drives > 1 ? `Sie liegt auf ${drives} Laufwerken.` : 'Es gibt nur eine Kopie.',
        },
      }
    : {
        en: {
          title: `Don’t format ${cardLabel}`,
          message: 'Not every file was copied. See what is missing.',
        },
        de: {
          title: `${cardLabel} nicht formatieren`,
          message: 'Nicht jede Datei wurde kopiert. Sieh nach, was fehlt.',
        },
      }

interface QuoteAnswered {
  answer: 'accepted' | 'declined'
  quoteNumber: string
  customer: string
}

const quoteAnswer = ({ answer, quoteNumber, customer }: QuoteAnswered): InBoth =>
  answer === 'accepted'
    ? {
        en: { title: `${customer} accepted your quote`, message: `${quoteNumber} is an order now.` },
        de: { title: `${customer} nimmt dein Angebot an`, message: `${quoteNumber} ist jetzt ein Auftrag.` },
      }
    : {
        en: { title: `${customer} declined your quote`, message: `See why, and offer ${quoteNumber} anew.` },
        de: {
          title: `${customer} lehnt dein Angebot ab`,
          message: `Sieh nach, warum, und biete ${quoteNumber} neu an.`,
        },
      }

/**
 * What the server tells people by itself, by the type of the notification: the bell and messages to their devices say
 * the same.
 */
export const newsWords = { offload: copiedCard, quote_answer: quoteAnswer }

export const isNews = (type: string): type is keyof typeof newsWords => Object.hasOwn(newsWords, type)
