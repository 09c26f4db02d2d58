import type { FieldMatch, SearchKind } from '@/core/search'
import type { Translate } from '@/i18n'
import { Marked } from '@/shared/components/Marked'
import { highlightMatches } from '@/shared/utils/searchUtils'
import { matchFieldName } from './matchFieldNames'

const before = 24
const longest = 120

/** The part of a long text where the first match stands. */
function excerpt(text: string, terms: readonly string[]): string {
  const line = text.replace(/\s+/g, ' ')
  const [first] = highlightMatches(line, terms)
  const start = first && !first.isMatch ? first.text.length : 0
  const from = start < line.length && start > before ? line.lastIndexOf(' ', start - before) + 1 : 0
  const part = line.slice(from, from + longest)
  return `${from > 0 ? '… ' : ''}${part}${from + longest < line.length ? ' …' : ''}`
}

interface MatchSnippetProps {
  kind: SearchKind
  matches: readonly FieldMatch[]
  /** The words that were looked for. */
  terms: readonly string[]
  t: Translate
}

/** Why something was found: the first two fields, and how many more. */
export function MatchSnippet({ kind, matches, terms, t }: MatchSnippetProps) {
  const more = matches.length - 2
  return (
    <>
      {matches.slice(0, 2).map(({ field, shown }) => (
        <span key={field} className="match">
          {matchFieldName(t, kind, field)}: <Marked text={excerpt(shown, terms)} query={terms} />
        </span>
      ))}
      {more > 0 && <span className="muted">{t('search.moreMatches', '+{count} more', { count: more })}</span>}
    </>
  )
}
