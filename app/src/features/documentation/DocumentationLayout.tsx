import { Printer, TableOfContents } from 'lucide-react'
import { type ReactNode, useEffect, useMemo, useState } from 'react'
import { useLocation } from 'react-router'
import { useTranslation } from '@/i18n'
import { Button, Drawer, IconButton } from '@/shared/components'
import { TopLineActions, useTopLine } from '@/shared/contexts/topLine'
import { usePageExport } from '@/shared/hooks/documents/usePageExport'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { isPrintUnavailable } from '@/shared/utils/isPrintUnavailable'
import { whenIdle } from '@/shared/utils/whenIdle'
import { DocumentationSearch } from './DocumentationSearch'
import { documentAt, findFirstDocument } from './lib/documentationIndex'
import { headingsOf } from './lib/documentHeadings'
import { loadTogether } from './lib/documentTexts'
import { SectionLinks } from './SectionLinks'
import './DocumentationLayout.css'

/** The library beside the document, and the sections of the document where there is room for them. */
export function DocumentationLayout({ children }: { children: ReactNode }) {
  const { t } = useTranslation()
  const isWide = useMediaQuery('(min-width: 1024px)')
  const isPrinted = useMediaQuery('print')
  const [isOpen, setIsOpen] = useState(false)
  const { pathname } = useLocation()
  const shown = documentAt(pathname)
  const title = t('navigation.pages.documentation', 'Documentation')
  const isFirst = shown?.path === findFirstDocument()?.path
  useTopLine({
    title: shown?.title ?? title,
    subtitle: shown && title,
    parent: isFirst ? '/' : '/documentation',
  })
  // Whoever reads here may go on without a network.
  useEffect(() => whenIdle(() => void loadTogether().catch(() => {})), [])

  const print = t('documentation.print', 'Print')
  const canPrint = Boolean(shown) && !isPrintUnavailable()
  const { exportPaper } = usePageExport({
    paper: canPrint ? { label: print, icon: Printer, make: () => window.print() } : null,
  })
  const sections = useMemo(() => headingsOf(shown?.path ?? '').filter(({ level }) => level === 2), [shown])
  const onThisPage = t('documentation.onThisPage', 'On this page')
  const contents = t('documentation.contents', 'Contents')

  return (
    // Documents are printed in the light theme.
    <div className="documentation" data-theme={isPrinted ? 'light' : undefined}>
      {isWide && (
        <header className="ui-page-header">
          <h1 className="grow">{title}</h1>
          {canPrint && (
            <Button icon={Printer} onClick={exportPaper}>
              {print}
            </Button>
          )}
        </header>
      )}
      <TopLineActions>
        <IconButton icon={TableOfContents} label={contents} onClick={() => setIsOpen(true)} />
      </TopLineActions>
      <div className="columns">
        {isWide && (
          <div className="documentation-library">
            <DocumentationSearch />
          </div>
        )}
        {children}
        {sections.length > 1 && (
          <div className="documentation-sections">
            <h2 className="caps">{onThisPage}</h2>
            <SectionLinks label={onThisPage} sections={sections} />
          </div>
        )}
      </div>
      {!isWide && (
        <Drawer title={contents} isOpen={isOpen} onClose={() => setIsOpen(false)}>
          <DocumentationSearch onNavigate={() => setIsOpen(false)}>
            {sections.length > 1 && (
              <SectionLinks label={onThisPage} sections={sections} onFollow={() => setIsOpen(false)} />
            )}
          </DocumentationSearch>
        </Drawer>
      )}
    </div>
  )
}
