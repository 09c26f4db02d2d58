/*
 * Edits a booking period in a form dialog and hands it to onConfirm. Both modes work on one
 * BookingPeriod, into which change merges only the fields that differ, so switching from a period
 * to single days and back loses neither. As long as the days or a required name are lacking,
 * missing holds the reason and is given to the dialog as its disabledReason.
 */
import { useMemo, useState } from 'react'
import { type BookingPeriod, listShootingDays } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { Checkbox, EnterLeadsOn, FormDialog, Segmented, TextField } from '@/shared/components'
import { DayField } from '@/shared/components/DayField'
import { PeriodLength } from '@/shared/components/PeriodLength'
import { endOfSameLength, isValidPeriod } from '@/shared/components/projects/bookingPeriod'
import { useIsChanged } from '@/shared/hooks/forms/useIsChanged'
import { formatDate } from '@/shared/utils/dates'
import type { Project } from '@/types'
import '../item/EditItemModal.css'
import './PeriodDialog.css'

interface PeriodDialogProps {
  title: string
  confirmText: string
  initial: BookingPeriod
  /** Whose shooting days are offered. */
  project?: Project
  /** Asks for a name too; the text is the one that stands there first. */
  name?: string
  /** Moves the end along with the start until somebody sets it: a copy lasts as long as its original. */
  keepsLength?: boolean
  /**
   * Gets the whole period, including the fields of the mode that isn't chosen, and the trimmed
   * name, which is empty where no name was asked for.
   */
  onConfirm: (period: BookingPeriod, name: string) => void
  onClose: () => void
}

/** Asks for which days gear is booked: from one day to another, or on single days of the shoot. */
export function PeriodDialog({
  title,
  confirmText,
  initial,
  project,
  name: firstName,
  keepsLength = false,
  onConfirm,
  onClose,
}: PeriodDialogProps) {
  const { t } = useTranslation()
  // Takes initial on the first render only; to show another booking the dialog has to be mounted
  // again.
  const [period, setPeriod] = useState(initial)
  const [name, setName] = useState(firstName ?? '')
  // True from the start unless the length is kept, so that an ordinary edit of the first day
  // leaves a given last day alone.
  const [isEndSet, setIsEndSet] = useState(!keepsLength)
  const shootDays = useMemo(() => listShootingDays(project), [project])
  // Merges into the latest state, so that two changes in a row don't undo each other.
  const change = (next: Partial<BookingPeriod>) => setPeriod((current) => ({ ...current, ...next }))
  // The Set drops a day that is chosen already. Sorting as text gives the order of dates as long
  // as the year comes first: 2030-05-09 stands before 2030-05-10.
  const toggleDay = (day: string, isOn: boolean) =>
    change({
      specificDates: isOn
        ? [...new Set([...period.specificDates, day])].toSorted()
        : period.specificDates.filter((other) => other !== day),
    })
  // Booked days on which there is no shoot, such as those added through the field for another day.
  // They get ticked boxes of their own, since otherwise they would stay booked unseen; unticking
  // one removes its box too.
  const otherDays = period.specificDates.filter((day) => !shootDays.includes(day))
  // The first check that fails gives the text, so the days are asked for before the name. A blank
  // name matters only where the field is shown.
  const missing =
    (!isValidPeriod(period) && t('temporaryItems.needsDays', 'Choose the days first.')) ||
    (firstName !== undefined && !name.trim() && t('temporaryItems.needsName', 'Give it a name first.')) ||
    undefined

  // A new first day has three outcomes. Until the end is set, the end follows, measured from
  // initial and not from the current period, so repeated moves keep the original length: the 3rd
  // to the 5th, moved to the 10th, ends on the 12th. After that an empty end takes the first day,
  // and a filled one stays, even if it now lies before the start and shows the error.
  return (
    <FormDialog
      form={{
        isChanged: useIsChanged({ period, name }),
        submit: () => {
          onConfirm(period, name.trim())
          return true
        },
      }}
      action={confirmText}
      disabledReason={missing}
      onClose={onClose}
      title={title}
    >
      {firstName !== undefined && (
        <TextField label={t('temporaryItems.cardName', 'Name')} value={name} onChange={setName} />
      )}
      <Segmented
        className="justify-self-start"
        label={t('temporaryItems.dateMode', 'Booked for')}
        value={period.dateMode}
        onChange={(dateMode) => change({ dateMode })}
        segments={[
          { value: 'range', label: t('temporaryItems.range', 'A period') },
          { value: 'specific', label: t('temporaryItems.specific', 'Single days') },
        ]}
      />
      {period.dateMode === 'range' ? (
        <>
          <div className="edit-pair">
            <DayField
              className="grow"
              label={t('temporaryItems.start', 'First day')}
              value={period.startDate}
              onChange={(startDate) =>
                change({
                  startDate,
                  ...(!isEndSet && { endDate: endOfSameLength(startDate, initial) }),
                  ...(isEndSet && !period.endDate && { endDate: startDate }),
                })
              }
            />
            <DayField
              className="grow"
              label={t('temporaryItems.end', 'Last day')}
              min={period.startDate}
              value={period.endDate}
              error={
                period.endDate !== '' &&
                period.endDate < period.startDate &&
                t('temporaryItems.endBeforeStart', 'The last day is before the first.')
              }
              onChange={(endDate) => {
                // From now on the end no longer follows the start. Clearing it counts too: the
                // next first day then fills it with that same day.
                setIsEndSet(true)
                change({ endDate })
              }}
            />
          </div>
          <PeriodLength start={period.startDate} end={period.endDate} />
        </>
      ) : (
        <>
          <div className="shoot-days">
            {shootDays.map((day, index) => (
              <Checkbox
                key={day}
                checked={period.specificDates.includes(day)}
                onChange={(isOn) => toggleDay(day, isOn)}
              >
                {formatDate(day)}
                <small className="muted">
                  {t('temporaryItems.shootDay', 'Day {number}', { number: index + 1 })}
                </small>
              </Checkbox>
            ))}
            {otherDays.map((day) => (
              <Checkbox key={day} checked onChange={() => toggleDay(day, false)}>
                {formatDate(day)}
              </Checkbox>
            ))}
          </div>
          {/* After a typed day Enter leads to the next one; in the empty field it saves them all. */}
          <EnterLeadsOn onEnter={({ value }) => !!value}>
            <DayField
              label={t('temporaryItems.anotherDay', 'Another day')}
              value=""
              onChange={(day) => day && toggleDay(day, true)}
            />
          </EnterLeadsOn>
        </>
      )}
    </FormDialog>
  )
}
