import { toIsoDay } from '@/shared/utils/dates'
import { isRecord } from '@/shared/utils/plain'
import type { SdrInput } from './sessionToSdrInput'

const tag = 'SDR'
const longestStem = 60
const longestSlug = 64
const reserved = /^(CON|PRN|AUX|NUL|COM[1-9]|LPT[1-9])$/i

interface SlugOptions {
  maxLength?: number
  /** The name where nothing is left of the text. */
  fallback?: string
  preserveCase?: boolean
}

/** What every file system and every mail takes of a text; empty where that is nothing. */
const plainOf = (value: unknown, maxLength: number): string =>
  String(value ?? '')
    .normalize('NFD')
    .replace(/[\u0300-\u036f'\u2018\u2019\u02bc]/g, '')
    .replace(/[\s_-]+/g, '_')
    .replace(/[^\w.-]/g, '')
    .replace(/_+/g, '_')
    .replace(/^[._-]+/, '')
    .slice(0, maxLength)
    .replace(/[._-]+$/, '')

/** A text as a part of a file's name: "Müller's Film" is "mullers_film". */
export function slugifyForFilename(value: unknown, options: SlugOptions = {}): string {
  const maxLength = Number.isInteger(options.maxLength) ? Number(options.maxLength) : longestSlug
  const fallback = options.fallback || 'file'
  const plain = plainOf(value, maxLength)
  if (!plain) return fallback
  const slug = options.preserveCase === true ? plain : plain.toLowerCase()
  return reserved.test(slug) ? `${slug}_${fallback}`.slice(0, maxLength) : slug
}

/** "2026-07-11" and "260711" are both "260711"; null for a day that there isn't. */
function sixDigits(date: unknown): string | null {
  if (typeof date !== 'string' || !/^(\d{6}|\d{4}-\d\d-\d\d)$/.test(date)) return null
  const digits = date.replaceAll('-', '').slice(-6)
  const [year, month, day] = [0, 2, 4].map((start) => Number(digits.slice(start, start + 2))) as [
    number,
    number,
    number,
  ]
  const isDay = day > 0 && new Date(Date.UTC(2000 + year, month - 1, day)).getUTCMonth() === month - 1
  return isDay ? digits : null
}

interface SdrFile {
  projectName?: string | undefined
  date: string
  /** Names the file where no project does. */
  sessionUUID?: string | undefined
}

/** "Night_260711_SDR.pdf" */
export function buildSdrFilename(input: SdrFile, { stemMax }: { stemMax?: number } = {}): string {
  if (!isRecord(input)) throw new Error('buildSdrFilename: input must be an object')
  const { projectName, date, sessionUUID }: SdrFile = input
  const day = sixDigits(date)
  if (!day) throw new Error('buildSdrFilename: date must be a YYMMDD or YYYY-MM-DD string')
  if (projectName) {
    const stem = plainOf(
      projectName,
      Number.isInteger(stemMax) && Number(stemMax) > 0 ? Number(stemMax) : longestStem,
    )
    if (!stem) throw new Error('buildSdrFilename: projectName slugifies to empty; cannot build filename')
    return `${stem}_${day}_${tag}.pdf`
  }
  if (typeof sessionUUID !== 'string' || !sessionUUID)
    throw new Error('buildSdrFilename: sessionUUID is required when projectName is absent')
  return `Session_${day}_${slugifyForFilename(sessionUUID, { maxLength: 8 })}_${tag}.pdf`
}

/** The report's file, without its ending. A film called "Ночь" has no letter that fits: the day names it alone. */
export function reportFileName({
  projectName,
  date,
  id,
}: Pick<SdrInput, 'projectName' | 'date' | 'id'>): string {
  const file = { date: sixDigits(date) ?? toIsoDay(), sessionUUID: id }
  const name = buildSdrFilename(plainOf(projectName, 1) ? { ...file, projectName } : file)
  return name.replace(/\.pdf$/, '')
}
