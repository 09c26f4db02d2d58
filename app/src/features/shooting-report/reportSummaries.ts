import type { DayCard, DayCrew, SoundReport } from '@/data/records/shootingDays'
import { crewFields, formatGigabytes } from '@/data/shooting-reports'
import type { Translate, TranslatePlural } from '@/i18n'

const namesInLine = 3

/** "Tilda Arens, Imre Szabo, Mira Vehling and 3 more" */
export function crewSummary(t: Translate, crew: DayCrew, soundMixer: string): string {
  const names = crewFields.flatMap((field) => (field === 'soundMixer' ? soundMixer : crew[field]) || [])
  const shown = names.slice(0, namesInLine).join(', ')
  const count = names.length - namesInLine
  return count > 0 ? t('dailyReport.crew.more', '{names} and {count} more', { names: shown, count }) : shown
}

/** "A031, A032, 896 GB" */
export function cardSummary(t: Translate, cards: readonly DayCard[]): string {
  const size = cards.reduce((sum, { sizeGb }) => sum + (Number(sizeGb) || 0), 0)
  const labels = cards.map(({ cardLabel }) => cardLabel)
  return (
    [...labels, size && formatGigabytes(size)].filter(Boolean).join(', ') ||
    t('dailyReport.cards.none', 'No card')
  )
}

/** "S013, 48 kHz, 24 bit, 8 tracks" */
export function soundSummary(
  tPlural: TranslatePlural,
  cards: readonly DayCard[],
  { recorder, sampleRate, bitDepth, tracks = [] }: SoundReport,
): string {
  const count =
    tracks.length &&
    tPlural('dailyReport.tracks.count', tracks.length, { one: '{count} track', other: '{count} tracks' })
  const labels = cards.map(({ cardLabel }) => cardLabel)
  return [...labels, sampleRate || recorder, bitDepth, count].filter(Boolean).join(', ')
}
