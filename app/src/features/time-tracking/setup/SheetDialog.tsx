import { useState } from 'react'
import { inOneStep, offerUndo, updateRecord } from '@/core/records'
import { daysOfSheet } from '@/core/time-tracking'
import { type TimesheetProject, timesheetProjects } from '@/data/records/timesheetProjects'
import { rateHoldsSince } from '@/data/time-tracking'
import { useTranslation } from '@/i18n'
import { DeleteButton, FormDialog } from '@/shared/components'
import { useOwnForm } from '@/shared/hooks/forms/useOwnForm'
import { toIsoDay } from '@/shared/utils/dates'
import { FirstDayDialog } from './FirstDayDialog'
import { HoursSection } from './HoursSection'
import { PaySection } from './PaySection'
import { ProjectSection } from './ProjectSection'
import { proposeFirstDay } from './proposeFirstDay'
import { SettingsMenu } from './SettingsMenu'
import { SettledWeeks } from './SettledWeeks'
import { type SetupTab, SetupTabs } from './SetupTabs'
import { TravelSection } from './TravelSection'
import { useSheetForm } from './useSheetForm'
import './SheetDialog.css'

interface SheetDialogProps {
  /** The timesheet to edit; null adds a new one. */
  sheet: TimesheetProject | null
  onSaved: (id: string) => void
  onClose: () => void
}

const sections = { project: ProjectSection, pay: PaySection, hours: HoursSection, travel: TravelSection }

/** What somebody was promised for an engagement, in four sections. */
export function SheetDialog({ sheet, onSaved, onClose }: SheetDialogProps) {
  const { t } = useTranslation()
  const [tab, setTab] = useState<SetupTab>('project')
  const [isChecked, setIsChecked] = useState(false)
  const form = useSheetForm(sheet)
  const { forget, ...kept } = useOwnForm(
    `timesheet:${sheet?.id ?? 'new'}`,
    { fields: form.form, rules: form.rules.form },
    ({ fields, rules }) => {
      form.set(fields)
      // Another agreement begins the rules anew.
      queueMicrotask(() => form.rules.replace(rules))
    },
  )
  const Section = sections[tab]
  const [asked, setAsked] = useState<{ proposed: string; answer: (from?: string | null) => void } | null>(
    null,
  )
  const save = (rateFrom?: string | null) => {
    onSaved(form.save(rateFrom))
    forget()
    return true
  }
  const submit = () => {
    if (!form.form.name?.trim()) {
      setIsChecked(true)
      setTab('project')
      return false
    }
    if (!sheet || !form.isOtherRate || !daysOfSheet(sheet.id).length) return save()
    return new Promise<boolean>((resolve) => {
      const answer = (from?: string | null) => {
        setAsked(null)
        resolve(from === undefined ? false : save(from))
      }
      proposeFirstDay(sheet.id).then(
        (proposed) => setAsked({ proposed, answer }),
        // Without the invoices nobody knows what is billed: today touches no day of before.
        () => setAsked({ proposed: toIsoDay(), answer }),
      )
    })
  }
  const remove = () => {
    if (!sheet) return
    // The days of a timesheet stay with it, so that all of them come back together.
    const changes = inOneStep(() => updateRecord(timesheetProjects, sheet.id, { deleted: true }))
    const { name = sheet.shortName } = sheet
    offerUndo(
      name // mostly that of its project, which stays
        ? t('timeTracking.sheet.sheetDeleted', 'Timesheet “{name}” deleted', { name })
        : t('timeTracking.sheet.deleted', '{name} deleted', {
            name: t('timeTracking.sheet.unnamed', 'Timesheet'),
          }),
      changes,
    )
    onClose()
  }
  return (
    <FormDialog
      form={{ ...kept, submit }}
      title={
        sheet
          ? t('timeTracking.sheet.setUp', 'Set up timesheet')
          : t('timeTracking.sheet.new', 'New timesheet')
      }
      onClose={onClose}
      summary={
        <span className="line">
          <SettingsMenu form={form} />
          {sheet && (
            <DeleteButton label={t('timeTracking.sheet.delete', 'Delete timesheet')} onDelete={remove} />
          )}
        </span>
      }
    >
      <SetupTabs activeTab={tab} onChange={setTab} t={t} />
      <div role="tabpanel" id={`tt-panel-${tab}`} aria-labelledby={`tt-tab-${tab}`} className="sheet-setup">
        <Section form={form} isChecked={isChecked} />
        {sheet && tab !== 'project' && <SettledWeeks sheet={sheet} />}
      </div>
      {asked && (
        <FirstDayDialog
          proposed={asked.proposed}
          heldSince={sheet ? rateHoldsSince(sheet) : undefined}
          onAnswer={asked.answer}
          onCancel={() => asked.answer()}
        />
      )}
    </FormDialog>
  )
}
