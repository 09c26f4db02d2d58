/*
 * Checks a shooting day and its parts, and answers with a message on what is wrong or with null.
 * `validateShootingDay` goes through the ids, then hands camera packages, episodes and cards to
 * their own validators, and the sound report comes last. Checks are passed as functions in the
 * order in which they are to speak, so that presence and type come before whatever relies on them.
 */
import { isRecord } from '@/shared/utils/plain'
import { soundReportTexts } from './dayFields'
import { eachOf, type Fields, fieldsOf, filled, firstOf, isMissing, listOf, refuse } from './fieldChecks'
import { offloadLimits as limits } from './limits'

/**
 * A missing value passes both checks, as the second looks at strings alone. The limit itself is
 * still allowed, and `length` counts UTF-16 units: most emoji take two or more.
 */
const textWithin = (name: string, value: unknown, limit: number) =>
  firstOf(
    () => refuse(`${name} must be a string`, !isMissing(value) && typeof value !== 'string'),
    () => refuse(`${name} must be ≤ ${limit} chars`, typeof value === 'string' && value.length > limit),
  )

const validateTrack = fieldsOf('each sound track must be an object', ({ label, routing }) =>
  firstOf(
    () => textWithin('sound track.label', label, limits.trackText),
    () => textWithin('sound track.routing', routing, limits.trackText),
  ),
)

const validateTracks = (tracks: unknown) => {
  if (isMissing(tracks)) return null
  if (!Array.isArray(tracks)) return 'soundReport.tracks must be an array'
  // Stands before the walk through the tracks, so an overlong list is refused for its length and
  // not for one of its items.
  if (tracks.length > limits.tracks) return `soundReport.tracks cannot exceed ${limits.tracks}`
  return eachOf(tracks, validateTrack)
}

/**
 * Looks at the listed text fields, `dropFrame` and `tracks`; other keys of a report pass
 * unnoticed.
 */
export const validateSoundReport = (report: unknown): string | null => {
  if (isMissing(report)) return null
  if (!isRecord(report)) return 'soundReport must be an object'
  const { dropFrame, tracks } = report
  return firstOf(
    ...soundReportTexts.map(
      (field) => () => textWithin(`soundReport.${field}`, report[field], limits.soundText),
    ),
    () =>
      refuse(
        'soundReport.dropFrame must be a boolean',
        !isMissing(dropFrame) && typeof dropFrame !== 'boolean',
      ),
    () => validateTracks(tracks),
  )
}

/**
 * `filled` has to come before the length check: `String(undefined)` is a text of nine characters
 * and would be measured like a name.
 */
export const validateShootingDayEpisode = fieldsOf('each episode must be an object', (episode) =>
  firstOf(
    () => filled('episode', episode, 'id'),
    () => filled('episode', episode, 'name'),
    () =>
      refuse(
        `episode.name must be ≤ ${limits.episodeName} chars`,
        String(episode.name).length > limits.episodeName,
      ),
  ),
)

/**
 * `packageRef` may be absent or undefined, but null is refused.
 */
export const validateShootingDayCameraPackage = fieldsOf('each camera package must be an object', (camera) =>
  firstOf(
    () => filled('cameraPackage', camera, 'letter'),
    () => filled('cameraPackage', camera, 'name'),
    () =>
      refuse(
        'cameraPackage.packageRef must be a string when present',
        camera.packageRef !== undefined && typeof camera.packageRef !== 'string',
      ),
  ),
)

/** Whether a letter can name a camera: A to Z, without S, which is kept for sound. */
export const isCameraLetter = (letter: unknown): letter is string =>
  typeof letter === 'string' && /^[A-RT-Z]$/.test(letter.toUpperCase())

/**
 * Whatever isn't 'camera' is judged as sound here, so the card's validator checks `kind` first. A
 * sound card needs an explicit null, as undefined is refused; a camera card may have a small
 * letter, as 'a' is raised to 'A' for the test.
 */
const validateLetter = ({ kind, cameraLetter }: Fields) =>
  kind === 'camera'
    ? refuse(
        "camera card.cameraLetter must be a single A-Z letter (excluding 'S')",
        !isCameraLetter(cameraLetter),
      )
    : refuse('sound card.cameraLetter must be null', cameraLetter !== null)

/**
 * `Number.isInteger` converts nothing: the text '3' fails just as 0 and 1.5 do.
 */
const isCount = (value: unknown) => Number.isInteger(value) && Number(value) >= 1

/**
 * `cameraName` must be there, if only as null. The label's last check covers more than line breaks
 * and tabs: `\p{C}` also matches invisible format signs such as the zero-width joiner, and with it
 * emoji that are joined from several.
 */
export const validateShootingDayCard = fieldsOf('each card must be an object', (card) =>
  firstOf(
    () => filled('card', card, 'id'),
    () => refuse("card.kind must be 'camera' or 'sound'", card.kind !== 'camera' && card.kind !== 'sound'),
    () => validateLetter(card),
    () =>
      refuse(
        'card.cameraName must be string or null',
        card.cameraName !== null && typeof card.cameraName !== 'string',
      ),
    () => filled('card', card, 'cardLabel'),
    () =>
      refuse(
        `card.cardLabel must be ≤ ${limits.cardLabel} chars`,
        String(card.cardLabel).length > limits.cardLabel,
      ),
    () => refuse('card.cardLabel must not contain control characters', /\p{C}/u.test(String(card.cardLabel))),
    () => refuse('card.reelNumber must be an integer ≥ 1', !isCount(card.reelNumber)),
    () => refuse('card.reelOverridden must be a boolean', typeof card.reelOverridden !== 'boolean'),
  ),
)

export const validateShootingDay = fieldsOf('shootingDay must be an object', (day) =>
  firstOf(
    () => filled('shootingDay', day, 'id'),
    () => filled('shootingDay', day, 'dataProjectId'),
    () => listOf('shootingDay', day, 'cameraPackages', validateShootingDayCameraPackage),
    () => listOf('shootingDay', day, 'episodes', validateShootingDayEpisode),
    () => listOf('shootingDay', day, 'cards', validateShootingDayCard),
    () => validateSoundReport(day.soundReport),
  ),
)
