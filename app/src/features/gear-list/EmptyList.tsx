import { sectionName } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { EmptyState } from '@/shared/components'
import { GearSourceButton } from '@/shared/components/projects/GearSourceButton'
import { useGearSources } from '@/shared/contexts/registries'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { useFirstCategory } from './adding/useFirstCategory'
import { startAdding, useGearList, useGearListView } from './gearListView'

/** In place of a department, or of the temporary gear, without anything in it. */
export function EmptyList() {
  const { t } = useTranslation()
  const { holder, view } = useGearList()
  const section = useGearListView((state) => state.section)
  const isTemporary = useGearListView(({ viewMode }) => viewMode === 'temporary')
  const addCategory = useFirstCategory()
  const sources = useGearSources()
  const isPhone = useMediaQuery('(max-width: 767px)')
  if (isTemporary) {
    return (
      <EmptyState
        illustration="calendar"
        title={t('temporaryItems.emptyTitle', 'Nothing is booked for single days')}
        description={t(
          'temporaryItems.emptyText',
          'Put here what you need for a part of the shoot only, such as a crane.',
        )}
      />
    )
  }
  if (section === 'special-setup') {
    return (
      <EmptyState
        illustration="list"
        title={t('gearList.empty.setups', 'No special setups yet')}
        description={t('gearList.empty.setupsText', 'Plan them with a camera, and their gear stands here.')}
      />
    )
  }
  return (
    <EmptyState
      illustration="list"
      title={t('gearList.empty.title', 'Nothing under {department} yet', {
        department: sectionName(t, section),
      })}
      description={
        section === 'camera' && !holder.isTemplate
          ? t('gearList.empty.text', 'Type the first item, or generate what your cameras need.')
          : t('gearList.empty.textOther', 'Type the first item; the category comes with it.')
      }
      action={{
        edits: true,
        // The row at the thumb adds items, too.
        isMinor: isPhone,
        tourTarget: 'gear-plus',
        label: t('gearList.addItem', 'Add item'),
        onClick: () => startAdding(view, addCategory()),
      }}
    >
      {section === 'camera' &&
        !holder.isTemplate &&
        sources.map((source) => <GearSourceButton key={source.id} source={source} projectId={holder.id} />)}
    </EmptyState>
  )
}
