/*
 * Collects a fault or a wish, checks it and hands it to the bug report service. The typed fields
 * live in a draft, while pictures, chosen details and the outcome are states of their own. Sending
 * runs from submit through the draft's check and save; save records the outcome, and its answer
 * decides whether the form is emptied or keeps everything for another try. The outcome then picks
 * what is drawn: thanks, or the form with an error.
 */
import { Send } from 'lucide-react'
import { type FormEvent, useState } from 'react'
import { type BugReport, buildBugReportPayload, type ReportDetail, reportDetails } from '@/data/bug-reports'
import { bugReportService } from '@/data/bug-reports/services/bugReportService'
import { looksLikeEmail } from '@/data/contacts'
import { type Translate, translatePlural } from '@/i18n'
import { Button, Notice, Segmented, TextArea, TextField } from '@/shared/components'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import { ReportDetails } from './ReportDetails'
import { ReportPictures } from './ReportPictures'
import './SupportForm.css'

const empty = {
  kind: 'fault' as BugReport['kind'],
  subject: '',
  description: '',
  steps: '',
  name: '',
  email: '',
}
/**
 * Counts characters of description and steps together, not of each field.
 */
const longestText = 20_000

/**
 * What the service answers, plus 'failed' for a call that throws.
 */
type Outcome = Awaited<ReturnType<typeof bugReportService.submitBugReport>> | 'failed'

/** One form for faults and wishes. What was typed stays until it is on its way. */
export function SupportForm({ from, t }: { from: string; t: Translate }) {
  // Everything is chosen at first; somebody leaves out what should not go along.
  const [details, setDetails] = useState<readonly ReportDetail[]>(reportDetails)
  const [pictures, setPictures] = useState<BugReport['screenshots']>([])
  const [outcome, setOutcome] = useState<Outcome | null>(null)
  const form = useDraft(empty, {
    name: 'support',
    // A falsy value means that the field is fine. The length message tells the excess: a
    // description of 15,000 and steps of 6,000 characters make 21,000, which is too long by 1,000.
    // An empty email passes, as it is optional; any other has to look like an address once
    // trimmed.
    check: ({ subject, description, steps, email }) => ({
      subject: !subject.trim() && t('help.support.noSubject', 'Say in a few words what it is about.'),
      description: !description.trim()
        ? t('help.support.noText', 'Write what happened, or what you wish for.')
        : description.length + steps.length > longestText &&
          translatePlural('help.support.tooLong', description.length + steps.length - longestText, {
            one: 'This is too long by {count} character.',
            other: 'This is too long by {count} characters.',
          }),
      email:
        email.trim() &&
        !looksLikeEmail(email.trim()) &&
        t('help.support.noAddress', 'This is no email address.'),
    }),
    // Steps are sent for a fault only. Somebody may have typed them before switching to a wish,
    // where their field is hidden; the draft keeps them in case they switch back.
    async save(_changes, { kind, subject, description, steps, name, email }) {
      const report = buildBugReportPayload({
        kind,
        subject,
        description,
        page: from,
        details,
        screenshots: pictures,
        stepsToReproduce: kind === 'fault' ? steps : '',
        userName: name,
        userEmail: email,
      })
      // A rejected call becomes an ordinary outcome, so the form can show it like any other.
      const answer = await bugReportService.submitBugReport(report).catch(() => 'failed' as const)
      setOutcome(answer)
      // 'waiting' counts as success, because the report is kept on the device and leaves later.
      // For 'busy' and 'failed' this is false, and submit then leaves the form as it is.
      return answer === 'sent' || answer === 'waiting'
    },
  })
  const isFault = form.values.kind === 'fault'

  async function submit(event: FormEvent) {
    event.preventDefault()
    // The first test stops a second sending while one is under way, for instance by the Enter key.
    if (form.isSaving || !(await form.submit())) return
    form.reset()
    // Pictures aren't part of the draft, so form.reset() doesn't reach them. The chosen details
    // stay for the next report.
    setPictures([])
  }

  // Stands after all hooks, so the component keeps its state while the thanks are shown. "Write
  // another one" sets the outcome to null, which brings back the emptied form.
  if (outcome === 'sent' || outcome === 'waiting') {
    return (
      <Notice
        tone="success"
        className="support-done"
        title={
          outcome === 'sent'
            ? t('help.support.sent', 'Thank you, it has arrived')
            : t('help.support.waiting', 'Thank you, it is ready to go')
        }
        actions={
          <Button onClick={() => setOutcome(null)}>{t('help.support.another', 'Write another one')}</Button>
        }
      >
        {outcome === 'waiting' &&
          t('help.support.waitingText', 'It leaves this device as soon as the server can be reached.')}
      </Notice>
    )
  }
  return (
    <form className="ui-card support-form" noValidate onSubmit={(event) => void submit(event)}>
      <Segmented
        label={t('help.support.kind', 'What is it?')}
        value={form.values.kind}
        onChange={(kind) => form.set({ kind })}
        segments={[
          { value: 'fault', label: t('help.support.fault', 'Something is wrong') },
          { value: 'wish', label: t('help.support.wish', 'I have a wish') },
        ]}
      />
      <TextField
        label={t('help.support.subject', 'In a few words')}
        maxLength={200}
        {...form.field('subject')}
      />
      <TextArea
        label={
          isFault
            ? t('help.support.happened', 'What happened?')
            : t('help.support.wished', 'What would help you?')
        }
        rows={5}
        {...form.field('description')}
      />
      {isFault && (
        <TextArea
          label={t('help.support.steps', 'What did you do before?')}
          hint={t('help.support.optional', 'Not needed, but it helps')}
          rows={2}
          {...form.field('steps')}
        />
      )}
      <ReportPictures pictures={pictures} onChange={setPictures} t={t} />
      <div className="support-person">
        <TextField label={t('help.support.name', 'Your name')} autoComplete="name" {...form.field('name')} />
        <TextField
          type="email"
          label={t('help.support.email', 'Email for the answer')}
          autoComplete="email"
          {...form.field('email')}
        />
      </div>
      <ReportDetails from={from} chosen={details} onChange={setDetails} t={t} />
      {outcome && (
        <Notice tone="error">
          {outcome === 'busy'
            ? t(
                'help.support.busy',
                'Too many reports came from here. Your text stays: try again in an hour.',
              )
            : t('help.support.failed', 'This was not sent. Your text stays: try again with fewer pictures.')}
        </Notice>
      )}
      <Button type="submit" variant="primary" icon={Send} busy={form.isSaving}>
        {t('help.support.send', 'Send')}
      </Button>
    </form>
  )
}
