import { duplicateRows } from '@/data/projects'
import { type TextForm, textFormOf } from '@/data/recordKind'
import { recordKinds } from '@/data/records'
import { projects } from '@/data/records/projects'
import { type OpenQuestion, type Side, uniteTexts } from '@/data/sync/conflicts/openQuestions'
import { splitPath } from '@/data/sync/conflicts/places'
import type { RecordQuestions } from '@/shared/hooks/sync/useOpenQuestions'
import { isRow } from '@/shared/utils/rows'
import type { Project } from '@/types'

/** How one question is answered: with a side, with both, or with what the person has typed. */
export type Choice = Side | 'both' | { typed: string }

export type FieldForm = 'number' | TextForm

/** The field in which a person can write the value themselves; null where it is none that one writes. */
export function fieldFor(kind: string, { path, local, remote }: OpenQuestion): FieldForm | null {
  const field = path.at(-1) ?? ''
  const known = [local, remote].filter((value) => value !== undefined && value !== null)
  if (!known.length) return null
  if (known.every((value) => typeof value === 'number')) return 'number'
  if (!known.every((value) => typeof value === 'string')) return null
  return textFormOf(recordKinds.get(kind), field)
}

/** What the field holds before anybody types: the value in use, or the one that is left of the two. */
export const firstTyped = ({ inUse, local, remote }: OpenQuestion): string =>
  String((inUse === 'remote' ? remote : local) ?? local ?? remote)

/** What a typed text stands for; undefined while it can't stand there. */
export function readTyped(kind: string, question: OpenQuestion, typed: string): unknown {
  const { path } = question
  const form = fieldFor(kind, question)
  const text = typed.trim()
  if (form !== 'number') return path.at(-1) === 'name' && !text ? undefined : text
  const value = text ? Number(text.replace(',', '.')) : Number.NaN
  const isCount = path.at(-1) === 'quantity'
  return value >= 0 && (!isCount || (Number.isInteger(value) && value > 0)) ? value : undefined
}

/** Joins the texts of two devices, one below the other; null where that says nothing. */
export function joinTexts(kind: string, question: OpenQuestion): string | null {
  const { local, remote } = question
  if (fieldFor(kind, question) !== 'lines' || typeof local !== 'string' || typeof remote !== 'string')
    return null
  const isWorthIt = local.trim() && remote.trim() && !local.includes(remote) && !remote.includes(local)
  return isWorthIt ? uniteTexts(local.trimEnd(), remote) : null
}

/** The row that two people have made two different things of, such as two lenses. */
export function findDivided({ kind, record }: RecordQuestions, { path, local, remote }: OpenQuestion) {
  const { row, fields } = splitPath(record, path)
  const isNamed = [local, remote].every((name) => typeof name === 'string' && name.trim())
  if (kind !== projects.key || !isRow(row) || fields.join() !== 'name' || !isNamed) return null
  return duplicateRows(record as Project, new Set([row.id])).copies.length ? row.id : null
}

export const canKeepBoth = (asked: RecordQuestions, question: OpenQuestion): boolean =>
  joinTexts(asked.kind, question) !== null || findDivided(asked, question) !== null
