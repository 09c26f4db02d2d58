import { Plus } from 'lucide-react'
import { useTranslation } from '@/i18n'
import { EmptyState } from '../EmptyState'

interface NothingHereProps {
  query: string
  create: { label: string; onSelect: (name: string) => void } | undefined
  /** Why a new device may lack what is looked for. */
  arrivalReason?: string | undefined
}

/** Says that the search or the filters leave nothing, and leads on. */
export function NothingHere({ query, create, arrivalReason }: NothingHereProps) {
  const { t } = useTranslation()
  const name = query.trim()
  return (
    <EmptyState
      illustration={name ? 'search' : 'list'}
      title={
        name
          ? t('ui.list.nothingFound', 'Nothing fits “{query}”', { query: name })
          : (arrivalReason ?? t('ui.list.nothing', 'Nothing here yet'))
      }
      description={name ? arrivalReason : undefined}
      action={create && { label: create.label, icon: Plus, onClick: () => create.onSelect(name) }}
    />
  )
}
