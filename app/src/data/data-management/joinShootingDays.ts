import { isSameLetter, withAllNotes } from '../allNotes'
import type { DayCard, ShootingDay, SoundReport } from '../records/shootingDays'

/** The fields of both, where the first one has nothing. */
const fill = <T extends object>(own: T | null | undefined, other: T | null | undefined): T =>
  ({
    ...other,
    ...Object.fromEntries(Object.entries(own ?? {}).filter(([, value]) => value || value === false)),
  }) as T

const isSameCard = (one: DayCard, other: DayCard) =>
  one.kind === other.kind && one.cardLabel.toLowerCase() === other.cardLabel.toLowerCase()

/**
 * One day of two that were begun for the same date. A card with which both began counts once, unless both were filled:
 * then these are two, and their labels have to be corrected.
 */
export function joinShootingDays(
  day: ShootingDay,
  twin: ShootingDay,
  isFilled: (card: DayCard) => boolean,
): ShootingDay {
  const others = twin.cards.filter(({ id }) => !day.cards.some((card) => card.id === id))
  const added = others.filter((card) => isFilled(card) || !day.cards.some((own) => isSameCard(own, card)))
  const own = day.cards.filter((card) => isFilled(card) || !added.some((other) => isSameCard(other, card)))
  const cameras = day.cameraPackages.map((camera) => {
    const same = twin.cameraPackages.find((other) => isSameLetter(other, camera))
    return same ? { ...fill(camera, same), metadata: fill(camera.metadata, same.metadata) } : camera
  })
  const newCameras = twin.cameraPackages.filter((camera) => !cameras.some((one) => isSameLetter(one, camera)))
  const newEpisodes = twin.episodes.filter(({ id }) => !day.episodes.some((episode) => episode.id === id))
  return withAllNotes(
    {
      ...fill(day, twin),
      cards: [...own, ...added],
      cameraPackages: [...cameras, ...newCameras],
      episodes: [...day.episodes, ...newEpisodes],
      crew: fill(day.crew, twin.crew),
      soundReport:
        day.soundReport || twin.soundReport ? fill<SoundReport>(day.soundReport, twin.soundReport) : null,
      sentReport: day.sentReport,
      deletedAt: day.deletedAt,
    },
    [day, twin],
  )
}
