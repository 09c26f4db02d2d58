import { Fragment, type ReactNode } from 'react'
import { useTranslation } from '@/i18n'

/** The earliest mark first; bold wins where both begin at the same place. */
const marks = /\*\*([^*\n]+)\*\*|\*([^*\n]+)\*/g

function formatted(line: string): ReactNode[] {
  const parts: ReactNode[] = []
  let end = 0
  for (const match of line.matchAll(marks)) {
    const [whole, bold, italic] = match
    parts.push(line.slice(end, match.index))
    parts.push(bold ? <strong key={match.index}>{bold}</strong> : <em key={match.index}>{italic}</em>)
    end = match.index + whole.length
  }
  return [...parts, line.slice(end)]
}

const withKeys = (lines: readonly string[]) => lines.map((line, place) => ({ line, key: `${place} ${line}` }))

function Block({ text }: { text: string }) {
  const lines = text.split('\n')
  for (const [Tag, mark] of [
    ['ul', /^[ \t]*-\s+/],
    ['ol', /^[ \t]*\d+\.\s+/],
  ] as const) {
    if (lines.every((line) => mark.test(line))) {
      return (
        <Tag>
          {withKeys(lines).map(({ line, key }) => (
            <li key={key}>{formatted(line.replace(mark, ''))}</li>
          ))}
        </Tag>
      )
    }
  }
  return (
    <p>
      {withKeys(lines).map(({ line, key }, place) => (
        <Fragment key={key}>
          {place > 0 && <br />}
          {formatted(line)}
        </Fragment>
      ))}
    </p>
  )
}

/** How the text of a mail will look. Nothing of it is ever read as HTML. */
export function MarkdownLitePreview({ text }: { text: string }) {
  const { t } = useTranslation()
  if (!text.trim()) return <p className="muted">{t('mails.preview.empty', 'No content')}</p>
  const blocks = text.replace(/\r\n?/g, '\n').split(/\n{2,}/)
  return withKeys(blocks).map(({ line, key }) => <Block key={key} text={line} />)
}
