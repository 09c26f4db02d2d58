import { HardDriveDownload, UserPlus } from 'lucide-react'
import { useTranslation } from '@/i18n'
import { Button, EmptyState } from '@/shared/components'

interface NobodyHereProps {
  query: string
  /** Other parts of the address book do have contacts. */
  hasOthers: boolean
  onShowAll: () => void
  onCreate: (name: string) => void
  onImport: () => void
}

/** Says why the list is empty, and leads on. */
export function NobodyHere({ query, hasOthers, onShowAll, onCreate, onImport }: NobodyHereProps) {
  const { t } = useTranslation()
  const name = query.trim()
  const create = {
    label: t('contacts.new', 'New contact'),
    icon: UserPlus,
    onClick: () => onCreate(name),
  }
  if (name) {
    return (
      <EmptyState
        illustration="search"
        title={t('contacts.nobody', 'Nobody fits “{query}”', { query: name })}
        action={create}
      />
    )
  }
  if (hasOthers) {
    return (
      <EmptyState
        illustration="list"
        title={t('contacts.emptyPart', 'Nobody here yet')}
        action={{ label: t('contacts.showAll', 'Show all contacts'), onClick: onShowAll }}
      />
    )
  }
  return (
    <EmptyState
      illustration="list"
      title={t('contacts.emptyTitle', 'Your crew in one place')}
      description={t(
        'contacts.emptyText',
        'Enter people once, and every crew, call sheet and gear list knows their number.',
      )}
      action={create}
    >
      <Button icon={HardDriveDownload} onClick={onImport}>
        {t('contacts.import.action', 'Import')}
      </Button>
    </EmptyState>
  )
}
