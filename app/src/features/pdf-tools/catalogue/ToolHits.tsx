import { Link } from 'react-router'
import type { PdfTool } from '@/data/pdf-tools'
import { useTranslation } from '@/i18n'
import { EmptyState } from '@/shared/components'
import './ToolHits.css'

interface ToolHitsProps {
  /** The tools found, the best first: Enter opens it. */
  tools: readonly PdfTool[]
  query: string
  onOpen: (slug: string) => void
}

export function ToolHits({ tools, query, onOpen }: ToolHitsProps) {
  const { t } = useTranslation()
  if (!tools.length) {
    return (
      <EmptyState
        illustration="search"
        title={
          query.trim()
            ? t('pdfTools.noHit', 'No tool for “{query}”', { query: query.trim() })
            : t('pdfTools.noFit', 'No tool takes this file')
        }
      />
    )
  }
  return (
    <div className="pdf-hits ui-card">
      {tools.map(({ slug, name, summary }, index) => (
        <Link key={slug} to={`/pdf-tools/${slug}`} onClick={() => onOpen(slug)}>
          <b>{name(t)}</b>
          <span>{summary(t)}</span>
          {index === 0 && <kbd className="desk">Enter</kbd>}
        </Link>
      ))}
    </div>
  )
}
