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

/**
 * What the server tells people by itself, by the type of the notification: the bell and messages to their devices say
 * the same.
 */
export const newsWords = { offload: copiedCard }

export const isNews = (type: string): type is keyof typeof newsWords => Object.hasOwn(newsWords, type)
