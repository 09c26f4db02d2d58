/*
 * Shows a warning with a button as long as twinsOf finds other days for the one given. Pressing it
 * runs joinTwinDays, passes the id of the resulting day to onJoined and then shows a toast, whose
 * action is the undo function from that same call.
 */
import { joinTwinDays, twinsOf } from '@/core/data-management'
import type { ShootingDay } from '@/data/records/shootingDays'
import { useTranslation } from '@/i18n'
import { showToast } from '@/shared/services/showToast'
import { Button } from './Button'
import { Notice } from './Notice'
import './TwinDays.css'

interface TwinDaysProps {
  day: ShootingDay
  /** Opens the day that is left. */
  onJoined?: (dayId: string) => void
}

/** Offers to join a shooting day with others that were begun for its date. */
export function TwinDays({ day, onJoined }: TwinDaysProps) {
  const { t } = useTranslation()
  if (!twinsOf(day).length) return null
  const join = () => {
    // The id and the number in the toast come from the returned day, not from the prop, since
    // another day may be the one that stays.
    const { day: kept, undo } = joinTwinDays(day)
    onJoined?.(kept.id)
    showToast({
      message: t('dailyReport.twins.joined', 'Day {day} joined', { day: kept.shootDayNumber }),
      action: { label: t('actions.undo', 'Undo'), onClick: undo },
    })
  }
  return (
    <Notice
      className="twin-days"
      tone="warning"
      title={t('dailyReport.twins.title', 'This day is there twice')}
      actions={
        <Button data-edits onClick={join}>
          {t('dailyReport.twins.join', 'Join them')}
        </Button>
      }
    >
      {t(
        'dailyReport.twins.text',
        'Two devices began it without a network. Joined, it has the cards and words of both.',
      )}
    </Notice>
  )
}
