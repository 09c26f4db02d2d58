/*
 * Brings a stored sheet into a known shape and turns it into named text files. Normalizing comes
 * first: it replaces whatever has the wrong type, so that building can trim and join without
 * checking again. Both steps settle the type of a prompt through the same function, and neither
 * changes what it was given.
 */
import { dayNumber } from '@common/wallTime'
import { toIsoDay } from '@/shared/utils/dates'
import { toSafeFileName } from '@/shared/utils/io/fileName'
import { isRecord } from '@/shared/utils/plain'
import { text } from '@/shared/utils/shape'

export type PromptType = 'explainer' | 'moderation'

export interface Prompt {
  id: string
  type: PromptType
  title: string
  content: string
}

export interface PromptSheet {
  directorName: string
  episode: string
  /** "YYYY-MM-DD" */
  shootDate: string
  prompts: Prompt[]
}

export interface PromptFile extends Prompt {
  filename: string
}

/**
 * A function and not a constant, so that each caller gets its own prompts array to change.
 */
const defaultSheet = (): PromptSheet => ({
  directorName: '',
  episode: '',
  shootDate: '',
  prompts: [{ id: 'first', type: 'moderation', title: '', content: '' }],
})

/**
 * Only the exact lower-case word counts; anything else, missing values included, is moderation.
 */
const typeOf = (value: unknown): PromptType => (value === 'explainer' ? 'explainer' : 'moderation')

/** What an earlier visit left, in whatever shape. */
export function normalizePromptSheet(value: unknown): PromptSheet {
  if (!isRecord(value)) return defaultSheet()
  const { directorName, episode, shootDate, prompts } = value
  return {
    directorName: text(directorName),
    episode: text(episode),
    shootDate: text(shootDate),
    prompts: (Array.isArray(prompts) ? prompts : []).filter(isRecord).map((prompt) => ({
      id: text(prompt.id),
      type: typeOf(prompt.type),
      title: text(prompt.title),
      content: text(prompt.content),
    })),
  }
}

/** A text file for each prompt that says something, numbered in their order. */
export function buildPromptFiles(sheet: PromptSheet, now = new Date()): PromptFile[] {
  // A shoot date that is no day, such as "soon" or an empty one, gives way to the current day.
  const day = Number.isNaN(dayNumber(sheet.shootDate)) ? toIsoDay(now) : sheet.shootDate
  return sheet.prompts
    .filter(({ content }) => content.trim())
    .map(({ id, type, title: typed, content }, index) => {
      const title = typed.trim() || 'Untitled'
      const kind = typeOf(type)
      // Empty parts drop out before joining: without an episode the name is
      // 2027-03-01_01_Untitled_moderation.txt, with no doubled underscore.
      const parts = [day, String(index + 1).padStart(2, '0'), title, sheet.episode.trim(), kind]
      return {
        id: id || '',
        filename: toSafeFileName(`${parts.filter(Boolean).join('_')}.txt`),
        title,
        type: kind,
        content: `${title}\n\n${content.trim()}\n`,
      }
    })
}
