import type { ProblemKind } from '@/data/offloads'
import type { Offload } from '@/data/records/offloads'
import { useTranslation } from '@/i18n'
import { problemWord } from './resultTexts'
import './RecordedIssues.css'

const mostShown = 12
const kinds = new Set<string>([
  ...(['exists', 'differs', 'missing', 'unreadable', 'name-too-long', 'not-written'] satisfies ProblemKind[]),
])

/** The files that failed, as far as the record names them. */
export function RecordedIssues({ issues }: { issues: Offload['verificationIssues'] }) {
  const { t } = useTranslation()
  if (!issues.length) return null
  return (
    <ul className="recorded-issues">
      {issues.slice(0, mostShown).map(({ kind, path, details }) => (
        <li key={`${details}/${path}`}>
          <b>{path}</b>{' '}
          <span className="secondary">
            {[details, kinds.has(kind) ? problemWord(t, kind as ProblemKind) : kind]
              .filter(Boolean)
              .join(': ')}
          </span>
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
