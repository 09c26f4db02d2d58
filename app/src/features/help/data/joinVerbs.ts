import { normalizeSearchText } from '@/shared/utils/searchUtils'
import { stemOf } from './wordStems'

const particles = new Set(
  'ab an auf aus ein fest her hin hoch los mit nach um vor weg zu zurück zusammen'.split(' '),
)
const farthest = 7

/** "Wen rufe ich an" asks for "anrufen": German parts its verbs, and their halves say nothing alone. */
export function joinVerbs(question: string, isKnown: (stem: string) => boolean): string {
  const words = question.split(/\s+/)
  const joined = words.map((word, place) => {
    const later = words.slice(place + 1, place + 1 + farthest)
    const particle = later
      .map((other) => other.toLowerCase().replace(/\P{L}/gu, ''))
      .find((other) => particles.has(other) && isKnown(stemOf(normalizeSearchText(other + word))))
    return particle ? particle + word.toLowerCase() : word
  })
  return joined.join(' ')
}
