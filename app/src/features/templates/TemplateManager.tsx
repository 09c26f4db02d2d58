import { HardDriveDownload, Plus } from 'lucide-react'
import { useDeferredValue, useMemo, useRef, useState } from 'react'
import { useLocation, useNavigate } from 'react-router'
import { useTranslation } from '@/i18n'
import { Button, EmptyState, FileInput, IconButton, PageHeader, SearchField } from '@/shared/components'
import { TemplateDialog } from '@/shared/components/projects/TemplateDialog'
import { type TemplateManagerProps, useUiContext } from '@/shared/contexts/appContexts'
import { TopLineActions } from '@/shared/contexts/topLine'
import { useInitialLoad } from '@/shared/hooks/storage/useInitialLoad'
import { usePageAction } from '@/shared/hooks/ui/usePageAction'
import { classNames } from '@/shared/utils/classNames'
import { readTextFile } from '@/shared/utils/io/readTextFile'
import { createMultiTermMatcher } from '@/shared/utils/searchUtils'
import { importTemplatesFromJson } from './importTemplatesFromJson'
import { LoadingTemplates } from './LoadingTemplates'
import { TemplateCard } from './TemplateCard'

const searchFrom = 8

/** How many cards fill the first screen. */
const firstCards = 24

/** The set-ups from which new projects start. */
export function TemplateManager({ templates }: TemplateManagerProps) {
  const { t } = useTranslation()
  const { setStatus } = useUiContext()
  const { isLoading } = useInitialLoad('templates')
  const navigate = useNavigate()
  const fileInput = useRef<HTMLInputElement>(null)
  const { key, search } = useLocation()
  const named = new URLSearchParams(search).get('q')
  const [query, setQuery] = useState(named ?? '')
  const [seen, setSeen] = useState(key)
  // Whoever found a template by the search sees it alone, also where this page was open already.
  if (seen !== key) {
    setSeen(key)
    if (named !== null) setQuery(named)
  }
  const shown = useMemo(() => {
    const matches = createMultiTermMatcher(query)
    if (!matches) return templates
    return templates.filter(({ name, description, tags }) => matches([name, description, ...(tags ?? [])]))
  }, [templates, query])
  // The rest follows while somebody already reads.
  const cards = useDeferredValue(shown, shown.slice(0, firstCards))

  const chooseFile = () => fileInput.current?.click()
  const importFile = async (file: File) => {
    // A file that went away since it was chosen reads like one that is none.
    importTemplatesFromJson(await readTextFile(file).catch(() => ''), setStatus)
  }
  const importLabel = t('templates.import', 'Import')
  const importButton = (className?: string) => (
    <Button icon={HardDriveDownload} className={className} onClick={chooseFile}>
      {importLabel}
    </Button>
  )
  const [isNaming, setIsNaming] = useState(false)
  const newLabel = t('templates.new', 'New template')
  const create = () => setIsNaming(true)
  usePageAction('next', templates.length > 0 ? { label: newLabel, icon: Plus, run: create } : null)
  const hasSearch = templates.length >= searchFrom || query !== ''

  return (
    <div className="flex flex-1 flex-col px-3 pt-4 pb-8 md:px-6">
      <PageHeader
        tour="using-templates"
        // Where the line above has the title, this one is the search’s.
        className={classNames(
          'items-center max-lg:[&>.grow]:hidden max-lg:[&>.ui-page-actions]:flex-1',
          !hasSearch && 'max-md:hidden',
        )}
        title={t('templates.title', 'Templates')}
        actions={
          templates.length > 0 && (
            <>
              {hasSearch && (
                <SearchField
                  className="max-lg:flex-1"
                  label={t('templates.search', 'Search templates')}
                  value={query}
                  onChange={setQuery}
                />
              )}
              {importButton('desk')}
            </>
          )
        }
      />
      {templates.length > 0 && (
        <TopLineActions>
          <IconButton className="phone" icon={HardDriveDownload} label={importLabel} onClick={chooseFile} />
        </TopLineActions>
      )}
      <FileInput
        ref={fileInput}
        label={t('templates.importFile', 'Template file')}
        accept=".json,application/json"
        onChoose={(file) => void importFile(file)}
      />
      {shown.length > 0 ? (
        <ul className="grid grid-cols-[repeat(auto-fill,minmax(min(340px,100%),1fr))] gap-4">
          {cards.map((template) => (
            <TemplateCard key={template.id} template={template} />
          ))}
        </ul>
      ) : isLoading ? (
        <LoadingTemplates />
      ) : query ? (
        <EmptyState
          illustration="search"
          title={t('templates.noMatch', 'No template matches “{query}”', { query })}
          action={{ label: t('templates.showAll', 'Show all templates'), onClick: () => setQuery('') }}
        />
      ) : (
        <EmptyState
          isOfRecords
          illustration="list"
          title={t('templates.empty.title', 'Build it once, start with it every time')}
          description={t(
            'templates.empty.text',
            'Begin with an empty list, or choose “Save as template” in the menu of a project.',
          )}
          action={{ label: newLabel, onClick: create }}
        >
          {importButton()}
        </EmptyState>
      )}
      {isNaming && (
        <TemplateDialog
          onClose={() => setIsNaming(false)}
          onCreate={({ id }) => void navigate(`/templates/${id}`)}
        />
      )}
    </div>
  )
}
