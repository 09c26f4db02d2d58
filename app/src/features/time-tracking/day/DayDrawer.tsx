import { toDay } from '@common/wallTime'
import { useState } from 'react'
import { useTranslation } from '@/i18n'
import { Drawer } from '@/shared/components'
import { FieldGrid } from '@/shared/components/FieldGrid'
import { useHasDock } from '@/shared/hooks/ui/useHasDock'
import { isLocked } from '../hand-in/weekReview'
import { kindOfDay } from '../plannedKind'
import { DayTypeField, TimeFields } from './DayFields'
import { DayPanelContent, type DayPanelProps } from './DayPanel'
import './DayDrawer.css'

/** The form of a day in a drawer, where there is no room beside the list. */
export function DayDrawer({ onClose, ...day }: DayPanelProps & { onClose: () => void }) {
  const { t } = useTranslation()
  const hasDock = useHasDock()
  /** Otherwise they stand in the dock. The keyboard of a phone, which leaves less room, moves nothing here. */
  const [hasTimes] = useState(!hasDock)
  return (
    <Drawer isOpen savesAtOnce title={t('timeTracking.day.title', 'Working day')} onClose={onClose}>
      <div className="day-drawer">
        {!isLocked(day.week.review) && (
          <FieldGrid>
            <DayTypeField
              className={hasTimes ? '' : 'whole'}
              sheetId={day.sheet.id}
              day={day.day}
              dayType={kindOfDay(day.sheet.id, toDay(day.day), day.entry)}
            />
            {hasTimes && <TimeFields {...day} />}
          </FieldGrid>
        )}
        <DayPanelContent {...day} />
      </div>
    </Drawer>
  )
}
