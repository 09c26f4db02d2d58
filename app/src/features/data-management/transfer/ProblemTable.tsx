/*
 * Turns the flat list of a copy's problems into a table with a row per file path and a column per
 * drive. The problems are grouped by path, cut to a limit and then looked up for each drive, which
 * gives a cell its words. A local flag raises the limit once the button is pressed, and a last row
 * counts the files that had no problem.
 */
import { useMemo, useState } from 'react'
import type { CopyProblem, CopyProgress } from '@/data/offloads'
import { useTranslation } from '@/i18n'
import { Button } from '@/shared/components'
import { formatFileSize } from '@/shared/utils/fileSize'
import { StandingMark } from '../cards/StandingMark'
import { problemWord } from './resultTexts'

const shownAtFirst = 8
/**
 * Bounds the table even after the button is pressed: of 600 paths, 500 become rows.
 */
const shownAtMost = 500

/** What failed, file by file, and how it stands on each drive. */
export function ProblemTable({ progress: { problems, drives, files } }: { progress: CopyProgress }) {
  const { t, tPlural, locale } = useTranslation()
  const [showsAll, setShowsAll] = useState(false)
  // A Map keeps the order of insertion, so rows follow the first appearance of each path among the
  // problems.
  const byPath = useMemo(() => {
    const found = new Map<string, CopyProblem[]>()
    for (const problem of problems) found.set(problem.path, [...(found.get(problem.path) ?? []), problem])
    return found
  }, [problems])
  const shown = [...byPath].slice(0, showsAll ? shownAtMost : shownAtFirst)
  // With 9 files and 2 paths in the table, 7 others are fine. Once a drive has stopped, a file
  // without a problem may simply not have been reached, so none are counted. An unknown total
  // counts as 0 and hides the row.
  const others = drives.some(({ stop }) => stop) ? 0 : (files ?? 0) - byPath.size
  return (
    <div className="problems">
      <table>
        <thead>
          <tr>
            <th>{t('dataManagement.problem.file', 'File')}</th>
            {drives.map(({ root, label }) => (
              <th key={root}>{label}</th>
            ))}
          </tr>
        </thead>
        <tbody>
          {shown.map(([path, own]) => {
            return (
              <tr key={path}>
                <td>
                  <b>{path}</b>
                  <p className="muted">{formatFileSize(own[0]?.size, locale)}</p>
                </td>
                {drives.map(({ root, stop }) => {
                  // A problem names its drive by root, not by label.
                  const problem = own.find(({ drive }) => drive === root)
                  // On a stopped drive the lack of a problem proves nothing, so such a cell says
                  // that it stopped.
                  const isEqual = !problem && !stop
                  return (
                    <td key={root} className={isEqual ? undefined : 'is-bad'}>
                      <span className="line">
                        <StandingMark state={isEqual ? 'whole' : 'bad'} decorative />
                        {problem
                          ? problemWord(t, problem.kind)
                          : isEqual
                            ? t('dataManagement.problem.equal', 'Equal')
                            : t('dataManagement.copy.out', 'Stopped')}
                      </span>
                    </td>
                  )
                })}
              </tr>
            )
          })}
          {others > 0 && (
            <tr>
              <td colSpan={drives.length + 1} className="secondary">
                {tPlural('dataManagement.problem.others', others, {
                  one: '{count} other file is fine',
                  other: '{count} other files are fine',
                })}
              </td>
            </tr>
          )}
        </tbody>
      </table>
      {byPath.size > shown.length && !showsAll && (
        <Button variant="link" onClick={() => setShowsAll(true)}>
          {t('dataManagement.more', '{count} more', { count: byPath.size - shown.length })}
        </Button>
      )}
    </div>
  )
}
