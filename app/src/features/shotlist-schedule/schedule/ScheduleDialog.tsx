import { useState } from 'react'
import { updateProject } from '@/core/projects'
import { usualCallTime } from '@/data/preproduction/schedule'
import { useTranslation } from '@/i18n'
import { Button, Dialog, TextField, TimeInput } from '@/shared/components'
import type { Project } from '@/types'
import { departmentLabel, otherDepartments } from './scheduleWords'

/** When days usually begin, and how long they are meant to be. */
export function ScheduleDialog({ project, onClose }: { project: Project; onClose: () => void }) {
  const { t } = useTranslation()
  const { settings } = project
  const [callTime, setCallTime] = useState(settings?.crewCallTime || usualCallTime)
  const [hours, setHours] = useState(String(settings?.dailyTargetHours ?? ''))
  const [others, setOthers] = useState(settings?.otherDeptCallTimes ?? {})
  return (
    <Dialog
      isOpen
      width={420}
      title={t('preproduction.schedule.setUp', 'Call times and target')}
      description={t('preproduction.schedule.setUpText', 'Single days can begin at other times.')}
      onClose={onClose}
      onSubmit={() => {
        const target = Number.parseFloat(hours.replace(',', '.'))
        updateProject(
          project.id,
          (current): Project => ({
            ...current,
            settings: {
              ...current.settings,
              crewCallTime: callTime,
              dailyTargetHours: target > 0 ? target : null,
              otherDeptCallTimes: others,
            },
          }),
          { actionDescription: t('preproduction.schedule.setUp', 'Call times and target') },
        )
        onClose()
      }}
      actions={
        <>
          <Button onClick={onClose}>{t('ui.cancel', 'Cancel')}</Button>
          <Button variant="primary" type="submit">
            {t('preproduction.schedule.save', 'Save')}
          </Button>
        </>
      }
    >
      <TimeInput
        label={t('preproduction.schedule.usualCall', 'Usual call')}
        value={callTime}
        onChange={setCallTime}
      />
      <TextField
        label={t('preproduction.schedule.target', 'Length of a day')}
        suffix={t('preproduction.schedule.hours', 'h')}
        placeholder="10"
        inputMode="decimal"
        value={hours}
        onChange={setHours}
      />
      {otherDepartments.map((key) => (
        <TimeInput
          key={key}
          label={departmentLabel(t, key)}
          value={others[key] ?? ''}
          onChange={(time) => setOthers((current) => ({ ...current, [key]: time }))}
        />
      ))}
    </Dialog>
  )
}
