/**
 * Turns the data of a notification into a title and a message, in English and German at once.
 * `newsWords` leads from the type of a notification to a function that takes the data of that type
 * and answers both languages, so the language need not be known here. `isNews` guards that lookup
 * for a type that comes as plain text. The functions keep no state and can be called in any order.
 */
interface Wording {
  title: string
  message: string
}
type InBoth = Record<'en' | 'de', Wording>

interface CopiedCard {
  cardLabel: string
  status: string
  /**
   * Counts only for a completed card: 2 gives "It is on 2 drives.", while 1 sends the reader to
   * look for a second copy.
   */
  drives: number
}

/**
 * Only exactly 'completed' says that the card is copied. Every other status, even an unknown one,
 * warns against formatting, so a new status can't tell people by mistake that their footage is
 * copied.
 */
const copiedCard = ({ cardLabel, status, drives }: CopiedCard): InBoth =>
  status === 'completed'
    ? {
        en: {
          title: `${cardLabel} is copied`,
          message:
            drives > 1
              ? `It is on ${drives} drives.`
              : 'It went to one drive. See whether a second one has it.',
        },
        de: {
          title: `${cardLabel} ist kopiert`,
          message:
            drives > 1
              ? `Sie liegt auf ${drives} Laufwerken.`
              : 'Sie ging auf ein Laufwerk. Sieh nach, ob ein zweites sie hat.',
        },
      }
    : {
        en: {
          title: `Don’t format ${cardLabel}`,
          message: 'It isn’t safely copied yet. See why.',
        },
        de: {
          title: `${cardLabel} nicht formatieren`,
          message: 'Sie ist noch nicht sicher kopiert. Sieh nach, warum.',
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
 * English stands first and German second: `gearRequest` takes the pairs apart by position. The
 * keys are also the steps that `GearRequestStep` allows, so a new pair widens that type.
 * `{person}` may stand once in a text, as `replace` with a string changes only the first; texts
 * without it, such as that of `expired`, stay as they are.
 */
const requestSteps = {
  requested: ['{person} asks for gear', '{person} fragt nach Gear'],
  accepted: ['{person} can lend you the gear', '{person} kann dir das Gear leihen'],
  declined: ['{person} can’t lend you the gear', '{person} kann dir das Gear nicht leihen'],
  halted: ['{person} has a question about your request', '{person} hat eine Frage zu deiner Anfrage'],
  quoted: ['{person} sent you a quote', '{person} hat dir ein Angebot geschickt'],
  countered: ['{person} made a counter-offer', '{person} macht ein Gegenangebot'],
  confirmed: ['{person} accepted your quote', '{person} hat dein Angebot angenommen'],
  refused: ['{person} declined your quote', '{person} hat dein Angebot abgelehnt'],
  active: ['You have the gear of {person}', 'Du hast das Gear von {person}'],
  returned: ['{person} has the gear back', '{person} hat das Gear zurück'],
  cancellation: ['{person} wants to cancel the rental', '{person} möchte die Miete absagen'],
  cancelled: ['{person} canceled the request', '{person} hat die Anfrage abgesagt'],
  kept: ['{person} keeps to the rental', '{person} bleibt bei der Miete'],
  expires: ['Gear request ends in 24 hours', 'Gear-Anfrage endet in 24 Stunden'],
  expiresSoon: ['Gear request ends in 12 hours', 'Gear-Anfrage endet in 12 Stunden'],
  expired: ['Gear request has ended', 'Gear-Anfrage ist abgelaufen'],
} as const

interface GearRequestStep {
  step: keyof typeof requestSteps
  person: string
  /**
   * Becomes the whole message, the same in both languages.
   */
  project: string
  /** The owner has changed days, units or prices after both had agreed. */
  isChanged?: boolean
}

const changedLoan = ['{person} changed what you borrow', '{person} hat geändert, was du leihst'] as const

/**
 * With the step `quoted` and an empty `person`, the titles are "Somebody sent you a quote" and
 * "Jemand hat dir ein Angebot geschickt".
 */
const gearRequest = ({ step, person, project, isChanged }: GearRequestStep): InBoth => {
  // A change to what was agreed outranks the step, whichever it is: the title then says nothing of
  // the step.
  const [en, de] = isChanged ? changedLoan : requestSteps[step]
  // The name comes from a function because `replace` would read signs such as `$&` in a plain
  // replacement text as a pattern. `||` puts the general word in place of an empty name, too.
  return {
    en: { title: en.replace('{person}', () => person || 'Somebody'), message: project },
    de: { title: de.replace('{person}', () => person || 'Jemand'), message: project },
  }
}

interface Comment {
  senderName: string
  projectName: string
  /** The row or category of the gear list that the comment is about. */
  place: string
  /** The comment mentions the reader; if not, it answers them. */
  isMention: boolean
}

/**
 * Title and message depend on different things: `isMention` picks the title, and an empty `place`
 * the general message.
 */
const comment = ({ senderName, projectName, place, isMention }: Comment): InBoth => ({
  en: {
    title: isMention
      ? `${senderName} mentioned you in ${projectName}`
      : `${senderName} answered you in ${projectName}`,
    message: place ? `Comment on "${place}"` : 'Comment in the gear list',
  },
  de: {
    title: isMention
      ? `${senderName} hat dich in ${projectName} erwähnt`
      : `${senderName} hat dir in ${projectName} geantwortet`,
    message: place ? `Kommentar zu „${place}“` : 'Kommentar in der Gearliste',
  },
})

interface Mention {
  senderName: string
  projectName: string
}

/** What was written stands in the chat alone: the server can't read it. */
const mention = ({ senderName, projectName }: Mention): InBoth => ({
  en: { title: `${senderName} mentioned you in ${projectName}`, message: '' },
  de: { title: `${senderName} hat dich in ${projectName} erwähnt`, message: '' },
})

interface MovedDays {
  senderName: string
  projectName: string
}

const movedDays = ({ senderName, projectName }: MovedDays): InBoth => ({
  en: { title: `${projectName} has other shooting days`, message: `${senderName} has moved them.` },
  de: { title: `${projectName} hat andere Drehtage`, message: `${senderName} hat sie verschoben.` },
})

interface ApprovalRequest {
  /**
   * The title of the wanted change, not of the notification: it is quoted in the message.
   */
  title: string
  requesterName: string
  projectName: string
}

const approvalRequest = ({ title, requesterName, projectName }: ApprovalRequest): InBoth => ({
  en: { title: `${requesterName} asks for a change`, message: `"${title}" in ${projectName}` },
  de: { title: `${requesterName} wünscht eine Änderung`, message: `„${title}“ in ${projectName}` },
})

interface ApprovalResolved {
  title: string
  status: string
  resolverName: string
  projectName: string
}

const approvalResolved = ({ title, status, resolverName, projectName }: ApprovalResolved): InBoth => {
  // English repeats `status` as it came, so it has to be a word that fits the sentence: 'approved'
  // gives "Change request approved". German has two words of its own, and everything but
  // 'approved' reads as "abgelehnt".
  const answer = status === 'approved' ? 'angenommen' : 'abgelehnt'
  return {
    en: {
      title: `Change request ${status}`,
      message: `"${title}" was ${status} by ${resolverName} in ${projectName}`,
    },
    de: {
      title: `Änderungswunsch ${answer}`,
      message: `${resolverName} hat „${title}“ in ${projectName} ${answer}`,
    },
  }
}

/**
 * What the server tells people by itself, by the type of the notification: the bell and messages to their devices say
 * the same.
 */
export const newsWords = {
  offload: copiedCard,
  quote_answer: quoteAnswer,
  gear_request: gearRequest,
  comment,
  mention,
  days_moved: movedDays,
  approval_request: approvalRequest,
  approval_resolved: approvalResolved,
}

/**
 * Looks at own keys only, so "toString" is no type, though `in` would find it. A true answer lets
 * TypeScript accept `newsWords[type]`; whether the data fits that function is not checked here.
 */
export const isNews = (type: string): type is keyof typeof newsWords => Object.hasOwn(newsWords, type)
