import { Star } from 'lucide-react'
import type { CameraLogFilter } from '@/data/camera-logs'
import { useTranslation } from '@/i18n'
import { IconButton, SearchField, Select } from '@/shared/components'
import { CameraMark } from './CameraMark'
import './TakeFilters.css'

/** A choice without a value would show nothing. */
const all = 'all'

interface TakeFiltersProps {
  filter: CameraLogFilter
  letters: readonly string[]
  onChange: (filter: CameraLogFilter) => void
}

/** Narrows the list, and what is exported. */
export function TakeFilters({ filter, letters, onChange }: TakeFiltersProps) {
  const { t } = useTranslation()
  const { query, camera, onlyCircled } = filter
  return (
    <div className="take-filters">
      <SearchField
        label={t('cameraLogs.filter.search', 'Find takes')}
        value={query}
        onChange={(text) => onChange({ ...filter, query: text })}
      />
      {letters.length > 1 && (
        <Select
          isView
          aria-label={t('cameraLogs.columns.camera', 'Camera')}
          value={camera || all}
          onChange={(letter) => onChange({ ...filter, camera: letter === all ? '' : letter })}
          options={[
            { value: all, label: t('cameraLogs.filter.allCameras', 'All cameras') },
            ...letters.map((letter) => ({
              value: letter,
              label: t('ui.tape.camera', '{letter} Cam', { letter }),
              icon: <CameraMark letter={letter} />,
            })),
          ]}
        />
      )}
      <IconButton
        icon={Star}
        label={t('cameraLogs.filter.circled', 'Circled takes only')}
        pressed={onlyCircled}
        onClick={() => onChange({ ...filter, onlyCircled: !onlyCircled })}
      />
    </div>
  )
}
