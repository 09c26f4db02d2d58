/*
 * Strips German and English filler words from a search query so that the telling ones are left.
 * The word list and each word asked about are reduced to bare lower-case letters and digits before
 * they are compared, so capitals and punctuation make no difference. A query of nothing but
 * fillers keeps all its words.
 */
import { normalizeSearchText } from './normalize'

const lettersOf = (word: string) => word.toLowerCase().replace(/[^\p{L}\d]/gu, '')

/**
 * Each entry is stored as bare letters and again as normalizeSearchText gives it, because isFiller
 * doesn't normalise what it is asked: a typed word and a normalised one are both found.
 */
const fillers = new Set(
  `how do does did didn't doesn't isn't can can't could i we they you my me our is are was were be the a an to of
  in on at for with and or if no not one some any it it's what where why when there this that i'm have has get
  should don't want need see find which someone somebody make let been after so much too into just him her his
  them wie kann könnte ich wir man mein meine meinen mir mich ist sind der die das den dem ein eine einen zu im am
  auf für fürs mit wo warum wann welche welcher welches es er sie und oder ob ins zum zur beim vom aufs durch bei
  nach von aus aber nur noch schon mal bitte darf muss soll sollte will möchte habe hat haben hab wird werden bin
  nicht trage finde mache geht gibt jetzt dann damit dass wer vor viel viele alle kein keine keinen brauche
  brauchen sich einem einer trotzdem finden sehen jemand jemanden machen lassen bekomme bekommen denn doch ihn ihm
  ihr uns unser unsere diese dieser dieses auch ne nen nem eben halt bloß gern gerne kriegen kriege krieg kriegt
  nix nichts brauch braucht mehr wieder nochmal immer wurde wurden worden nachdem bevor wenn weil als sehn sehe
  etwas gerade einfach eigentlich rein euch eure ihre dein deine wants wanted would won't from by than then also
  anymore still now these those their your made gave per i'll i'd we'll aren't wasn't couldn't hasn't haven't
  every really very while until whether werde würde würden wäre wären war waren
    hatte hatten bist seid können könnten dürfen müssen müsste sollen sollten möchten mag gemacht macht tun tut lässt
    had having being could've might must shall us`
    .split(/\s+/)
    .flatMap((word) => [lettersOf(word), normalizeSearchText(lettersOf(word))]),
)

/** Also of a word that is normalised already. */
export const isFiller = (word: string): boolean => fillers.has(lettersOf(word))

/** "How do I" fits everything: such words count only where there are no others. */
export function withoutFillers(query: string): string {
  const words = query.split(/\s+/).filter(Boolean)
  const telling = words.filter((word) => !isFiller(word))
  return (telling.length ? telling : words).join(' ').replace(/[?!.]+$/, '')
}
