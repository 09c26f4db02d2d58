import { areaTitles } from 'virtual:documents'
import { Link, useLocation } from 'react-router'
import { useTranslation } from '@/i18n'
import { Fold } from '@/shared/components/Fold'
import { documentAddress } from './lib/documentAddress'
import { type DocumentationEntry, documentAt } from './lib/documentationIndex'
import './DocumentationCategoryNav.css'

interface DocumentationCategoryNavProps {
  docsList: readonly DocumentationEntry[]
  /** Called when a link is followed. */
  onNavigate?: () => void
}

function groupByCategory(docsList: readonly DocumentationEntry[]) {
  const groups = new Map<string, DocumentationEntry[]>()
  for (const entry of docsList) {
    const { category = 'General' } = entry
    groups.set(category, [...(groups.get(category) ?? []), entry])
  }
  return [...groups].sort(([a], [b]) => (a < b ? -1 : 1))
}

const featureFolder = /^features\/.+\//

/** Whether a line of the navigation leads to the shown document: all documents of a feature share one line. */
const isShown = (line: DocumentationEntry, shown: DocumentationEntry) =>
  line.path === shown.path ||
  (featureFolder.test(line.path) &&
    featureFolder.exec(line.path)?.[0] === featureFolder.exec(shown.path)?.[0])

const useGroupNames = () => {
  const { t } = useTranslation()
  return {
    guides: t('documentation.categories.guides', 'Guides'),
    general: t('documentation.categories.general', 'About the documents'),
    developers: t('documentation.categories.developers', 'For developers'),
    legal: t('documentation.categories.legal', 'Legal'),
    features: t('documentation.categories.features', 'Feature documents'),
    ...areaTitles,
  } as Readonly<Record<string, string>>
}

/** The library by groups. They are folded, but for the one of the document on screen. */
export function DocumentationCategoryNav({ docsList, onNavigate }: DocumentationCategoryNavProps) {
  const { t } = useTranslation()
  const shown = documentAt(useLocation().pathname)
  const names = useGroupNames()
  return (
    <nav className="documentation-nav" aria-label={t('documentation.documents', 'Documents')}>
      {groupByCategory(docsList).map(([category, entries]) => {
        const isOpen = (shown?.category ?? 'General') === category
        return (
          <Fold
            key={`${category} ${isOpen}`}
            title={names[category.replace(/^[\d-]+/, '')] ?? category}
            isOpen={isOpen}
          >
            {entries.map((entry) => (
              <Link
                key={entry.path}
                to={documentAddress(entry)}
                aria-current={shown && isShown(entry, shown) ? 'page' : undefined}
                onClick={onNavigate}
              >
                {entry.title}
              </Link>
            ))}
          </Fold>
        )
      })}
    </nav>
  )
}
