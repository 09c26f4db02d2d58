import { useTranslation } from '@/i18n'
import { Segmented } from '@/shared/components'

export type GearViewMode = 'permanent' | 'temporary'

interface GearViewToggleProps {
  /** Null where rows of both modes stand together. */
  viewMode: GearViewMode | null
  onChangeViewMode: (mode: GearViewMode) => void
  temporaryCount?: number
}

/** Gear for the whole shoot, or what is booked for a part of it. */
export function GearViewToggle({ viewMode, onChangeViewMode, temporaryCount = 0 }: GearViewToggleProps) {
  const { t } = useTranslation()
  return (
    <Segmented
      label={t('temporaryItems.viewToggle.label', 'Gear view mode')}
      value={viewMode}
      onChange={onChangeViewMode}
      segments={[
        { value: 'permanent', label: t('temporaryItems.viewToggle.permanent', 'Permanent') },
        {
          value: 'temporary',
          label: t('temporaryItems.viewToggle.temporary', 'Temporary'),
          ...(temporaryCount > 0 && { count: temporaryCount }),
        },
      ]}
    />
  )
}
