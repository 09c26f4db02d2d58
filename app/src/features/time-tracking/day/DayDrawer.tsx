import { toDay } from '@common/wallTime'
import { useTranslation } from '@/i18n'
import { Drawer } from '@/shared/components'
import { isLocked } from '../hand-in/weekReview'
import { kindOfDay } from '../plannedKind'
import { DayTypeField } from './DayFields'
import { DayPanelContent, type DayPanelProps } from './DayPanel'
import './DayDrawer.css'

/** The form of a day in a drawer, where there is no room beside the list. */
export function DayDrawer({ onClose, ...day }: DayPanelProps & { onClose: () => void }) {
  const { t } = useTranslation()
  return (
    <Drawer isOpen savesAtOnce title={t('timeTracking.day.title', 'Working day')} onClose={onClose}>
      <div className="day-drawer">
        {!isLocked(day.week.review) && (
          <DayTypeField
            sheetId={day.sheet.id}
            day={day.day}
            dayType={kindOfDay(day.sheet.id, toDay(day.day), day.entry)}
          />
        )}
        <DayPanelContent {...day} />
      </div>
    </Drawer>
  )
}
