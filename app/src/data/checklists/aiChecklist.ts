import { hasText, isRecord } from '@/shared/utils/plain'
import type { Project } from '@/types'

/** What somebody who writes a checklist has to know of a project. */
export function buildChecklistProjectBrief(project: Partial<Project> | null | undefined): string {
  if (!project) return ''
  const gear = (project.categories ?? []).flatMap(({ name, items }) => {
    const named = (items ?? []).filter((item) => hasText(item?.name))
    if (!named.length) return []
    const list = named.map(({ name: item, quantity }) =>
      Number(quantity) > 1 ? `${quantity}× ${item}` : item,
    )
    return `  ${name || 'Other'}: ${list.join(', ')}`
  })
  const crew = [...(project.crew ?? []), ...(project.temporaryCrew ?? [])].map(
    ({ name, role }) => `  ${name || 'TBD'} — ${role || 'Crew'}`,
  )
  const { prepPeriods = [], shootingPeriods = [] } = project.shootSchedule ?? {}
  const span = ({ start, end }: { start?: string; end?: string }) => `${start || '?'} → ${end || '?'}`
  const schedule = [
    prepPeriods.length && `  Prep: ${prepPeriods.map(span).join(', ')}`,
    shootingPeriods.length &&
      `  Shooting: ${shootingPeriods.map((period, index) => `Day ${index + 1}: ${span(period)}`).join(', ')}`,
  ].filter(Boolean)
  const block = (title: string, lines: readonly unknown[]) =>
    lines.length ? [title, ...lines].join('\n') : ''
  return [
    `Project: ${project.name || 'Untitled project'}`,
    hasText(project.notes) && `Description: ${project.notes}`,
    block('Gear List:', gear),
    block('Crew:', crew),
    block('Schedule:', schedule),
  ]
    .filter(Boolean)
    .join('\n\n')
}

/** A text for an AI tool of the user's choice; its answer is read by `parseAiChecklistOutput`. */
export const buildChecklistPrompt = (brief: string, language: string): string =>
  [
    'You are an experienced first camera assistant. Write a prep checklist for this shoot: what to test, set, label and pack before the first shooting day. Be specific to the gear named below, one task per line, at most 30 tasks.',
    `Write in ${language}. Answer with this JSON alone:`,
    '{"items": [{"label": "what to do", "notes": "a detail, or empty"}]}',
    brief,
  ].join('\n\n')

export interface ProposedLine {
  label: string
  notes: string
  category?: string
  /** "YYYY-MM-DD" */
  dueDate?: string
}

interface AiChecklist {
  valid: boolean
  items: ProposedLine[]
  errors: string[]
  /** Why nothing was read; the screen has the words. */
  reason?: 'damaged' | 'empty'
}

const refuse = (reason: AiChecklist['reason'], ...errors: string[]): AiChecklist => ({
  valid: false,
  items: [],
  errors,
  reason,
})

/** People also copy the sentence before the answer. */
function readJson(text: string): unknown {
  const fenced = /```(?:json)?([\s\S]*?)```/i.exec(text)
  const inner = (fenced?.[1] ?? text).trim()
  try {
    return JSON.parse(inner)
  } catch (error) {
    const object = fenced ? null : /\{[\s\S]*\}/.exec(inner)
    if (!object || object[0] === inner) throw error
    return JSON.parse(object[0])
  }
}

export function parseAiChecklistOutput(output: unknown): AiChecklist {
  if (typeof output !== 'string') return refuse('empty', 'No AI output to parse.')
  let answer: unknown
  try {
    answer = readJson(output.trim())
  } catch {
    return refuse('damaged', 'Invalid JSON. Please make sure you copied the complete AI output.')
  }
  if (!isRecord(answer)) return refuse('damaged', 'Response is not a JSON object.')
  const entries = answer.items
  if (!Array.isArray(entries) || !entries.length)
    return refuse('empty', 'No "items" array found in the response, or it is empty.')
  const errors: string[] = []
  const items = entries.flatMap((entry: unknown, index): ProposedLine[] => {
    if (!isRecord(entry)) errors.push(`Item ${index + 1}: not a valid object — skipped.`)
    else if (!hasText(entry.label)) errors.push(`Item ${index + 1}: missing or invalid "label" — skipped.`)
    else return [{ label: entry.label, notes: typeof entry.notes === 'string' ? entry.notes : '' }]
    return []
  })
  return items.length
    ? { valid: true, items, errors }
    : refuse('empty', 'No valid items could be parsed from the AI output.', ...errors)
}
