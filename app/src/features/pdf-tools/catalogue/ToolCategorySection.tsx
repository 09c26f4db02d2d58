import { Link } from 'react-router'
import type { PdfTool } from '@/data/pdf-tools'
import { useTranslation } from '@/i18n'

interface ToolCategorySectionProps {
  name: string
  tools: readonly PdfTool[]
  onOpen: (slug: string) => void
}

/** The tools of one kind by their names; nothing where none is left. */
export function ToolCategorySection({ name, tools, onOpen }: ToolCategorySectionProps) {
  const { t } = useTranslation()
  if (!tools.length) return null
  return (
    <section>
      <h2>
        {name}
        <span>{tools.length}</span>
      </h2>
      {tools.map(({ slug, isDaily, name }) => (
        <Link
          key={slug}
          to={`/pdf-tools/${slug}`}
          className={isDaily ? 'is-daily' : undefined}
          onClick={() => onOpen(slug)}
        >
          {name(t)}
        </Link>
      ))}
    </section>
  )
}
