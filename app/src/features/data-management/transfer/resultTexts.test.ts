/*
 * Checks that the reason blames the card for unreadable files and the drive for differing ones,
 * compared as finished English sentences.
 */
import { expect, it } from 'vitest'
import type { CopyProblem, CopyProgress } from '@/data/offloads'
import { reasonOf } from './resultTexts'

/**
 * A name without a value is filled in as "undefined", so a forgotten value makes the comparison
 * fail.
 */
const fill = (text: string, values: Record<string, unknown> = {}) =>
  text.replace(/\{(\w+)\}/g, (_match, name: string) => String(values[name]))
/**
 * Ignores the keys and fills the default texts, which ties the expectations to the wording in the
 * code.
 */
const words = {
  t: (_key: string, text: string, values?: Record<string, unknown>) => fill(text, values),
  tPlural: (
    _key: string,
    count: number,
    { one, other }: { one: string; other: string },
    values?: Record<string, unknown>,
  ) => fill(count === 1 ? one : other, { count, ...values }),
} as unknown as Parameters<typeof reasonOf>[0]

const problem = (kind: CopyProblem['kind'], path: string, drive: string) => ({ kind, path, drive, size: 1 })
/**
 * Root and label are the same here, so a problem's drive matches by root and reads well in the
 * sentence.
 */
const drives = ['Shuttle', 'Archive'].map((label) => ({ root: label, label, stop: null }))

// In the first case both drives report the same path, and it must still count as one file.
it.each([
  [
    'a damaged card',
    [problem('unreadable', 'a.mov', 'Shuttle'), problem('unreadable', 'a.mov', 'Archive')],
    'One file on the card can’t be read.',
  ],
  ['a bad drive', [problem('differs', 'a.mov', 'Archive')], '1 of 9 files on Archive differs from the card.'],
])('blames what is at fault: %s', (_case, problems, reason) => {
  const progress = { status: 'verification-issue', stop: null, files: 9, drives, problems }
  expect(reasonOf(words, progress as unknown as CopyProgress)).toBe(reason)
})
