/*
 * Edits the project's usual call, the target length of a day and the calls of further departments
 * in one draft. Saving merges the changed fields into the project's settings in a single update,
 * under one description. Hours are text in the draft and become a number only on saving, while the
 * department calls travel as one object.
 */
import { updateProject } from '@/core/projects'
import { usualCallTime } from '@/data/preproduction/schedule'
import { useTranslation } from '@/i18n'
import { FormDialog, TextField, TimeInput } from '@/shared/components'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import type { Project } from '@/types'
import { departmentLabel, otherDepartments } from './scheduleWords'

/** When days usually begin, and how long they are meant to be. */
export function ScheduleDialog({ project, onClose }: { project: Project; onClose: () => void }) {
  const { t } = useTranslation()
  const { settings } = project
  const form = useDraft(
    {
      callTime: settings?.crewCallTime || usualCallTime,
      hours: String(settings?.dailyTargetHours ?? ''),
      others: settings?.otherDeptCallTimes ?? {},
    },
    {
      name: `schedule:${project.id}`,
      // Fields that are undefined among the changes are left out of the update, so they keep their
      // stored value. The merge starts from the project as it is at that moment, not from the one
      // this dialog was drawn with.
      save: (changes) => {
        // "8,5" becomes 8.5. An emptied field gives NaN, which isn't above 0, so null is stored
        // and the target is gone.
        const target = Number.parseFloat(changes.hours?.replace(',', '.') ?? '')
        updateProject(
          project.id,
          (current): Project => ({
            ...current,
            settings: {
              ...current.settings,
              ...(changes.callTime !== undefined && { crewCallTime: changes.callTime }),
              ...(changes.hours !== undefined && { dailyTargetHours: target > 0 ? target : null }),
              ...(changes.others && { otherDeptCallTimes: changes.others }),
            },
          }),
          { actionDescription: t('preproduction.schedule.setUp', 'Call times and target') },
        )
      },
    },
  )
  // The calls are replaced as a whole on saving, which is why a change to one department copies
  // the others along.
  const { others } = form.values
  return (
    <FormDialog
      form={form}
      width={420}
      title={t('preproduction.schedule.setUp', 'Call times and target')}
      description={t('preproduction.schedule.setUpText', 'Single days can begin at other times.')}
      onClose={onClose}
    >
      <TimeInput label={t('preproduction.schedule.usualCall', 'Usual call')} {...form.field('callTime')} />
      <TextField
        label={t('preproduction.schedule.target', 'Length of a day')}
        suffix={t('preproduction.schedule.hours', 'h')}
        placeholder="10"
        inputMode="decimal"
        {...form.field('hours')}
      />
      {otherDepartments.map((key) => (
        <TimeInput
          key={key}
          label={departmentLabel(t, key)}
          value={others[key] ?? ''}
          onChange={(time) => form.set({ others: { ...others, [key]: time } })}
        />
      ))}
    </FormDialog>
  )
}
