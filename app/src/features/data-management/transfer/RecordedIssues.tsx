/*
 * Lists the issues of a record, each with its path and its reason in words, and ends with a count
 * of those left out: of 15 issues, 12 are listed and 3 counted.
 */
import type { Offload } from '@/data/records/offloads'
import { useTranslation } from '@/i18n'
import { issueWord } from './resultTexts'
import './RecordedIssues.css'

const mostShown = 12

/** What failed, as far as the record names them. */
export function RecordedIssues({ issues }: { issues: Offload['verificationIssues'] }) {
  const { t } = useTranslation()
  // Without issues no empty list is left in the page.
  if (!issues.length) return null
  return (
    <ul className="recorded-issues">
      {issues.slice(0, mostShown).map(({ kind, path, details }) => (
        <li key={`${kind}/${details}/${path}`}>
          <b>{path}</b> <span className="secondary">{issueWord(t, kind, details)}</span>
        </li>
      ))}
      {issues.length > mostShown && (
        <li className="muted">
          {t('dataManagement.more', '{count} more', { count: issues.length - mostShown })}
        </li>
      )}
    </ul>
  )
}
