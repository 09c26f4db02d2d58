/*
 * Collects the runtime and the daily battery count that somebody measured and submits them with a
 * key for the setup. A submission passes validation first, then the check for a signed-in user,
 * and only then goes out. The key joins the devices in fixed places and sorts motors and
 * controllers, so the order in which they were added makes no difference. The form ends in the
 * submitted state after a success or a pending duplicate, and opens again with its figures after
 * other failures.
 */
import { type FormEvent, useState } from 'react'
import { FeedbackError, submitRuntimeFeedback } from '@/data/devices/services/runtimeFeedback'
import { useTranslation } from '@/i18n'
import { Button, TextField } from '@/shared/components'
import { useAuthContext } from '@/shared/contexts/appContexts'
import { reportError } from '@/shared/services/logger'
import { showToast } from '@/shared/services/showToast'
import { readQuantity } from '@/shared/utils/quantity'
import type { CameraPackage } from '@/types'
import './UserFeedbackPanel.css'

/**
 * Turns unreadable text into NaN, which fails each range check below, so empty and wrong input
 * need no case of their own.
 */
const numberOf = (text: string) => readQuantity(text) ?? Number.NaN

/** Equal for everybody who builds the same camera, whatever they call it. */
const setupKeyOf = (cameraPackage: CameraPackage): string =>
  [
    cameraPackage.camera,
    cameraPackage.codec,
    cameraPackage.monitor,
    cameraPackage.wirelessTransmitter,
    cameraPackage.distanceSensor,
    [...(cameraPackage.fizMotors ?? [])].sort().join('+'),
    [...(cameraPackage.fizControllers ?? [])].sort().join('+'),
    cameraPackage.battery,
  ]
    .map((part) => part ?? '')
    .join('|')

/**
 * Start value and reset value of the form. Its type also gives the errors their keys, so a message
 * belongs to the field of the same name.
 */
const empty = { runtime: '', batteriesPerDay: '' }

/** Asks how long the battery really lasted, so that estimates get better. */
export function UserFeedbackPanel({ cameraPackage }: { cameraPackage: CameraPackage }) {
  const { t } = useTranslation()
  const { user } = useAuthContext().auth
  const [fields, setFields] = useState(empty)
  const [errors, setErrors] = useState<Partial<typeof empty>>({})
  // While 'submitting', the button is busy; 'submitted' replaces the fields with thanks. Nothing
  // here leads back from 'submitted', so a new form takes a new mount.
  const [state, setState] = useState<'open' | 'submitting' | 'submitted'>('open')
  // Merges into the latest state, so that a change of one field keeps the other.
  const set = (change: Partial<typeof empty>) => setFields((before) => ({ ...before, ...change }))

  // Returns the figures as numbers, or null if one of them is wrong. Both are checked before it
  // returns, so that both messages can show at once.
  const validate = () => {
    const runtime = numberOf(fields.runtime)
    const batteriesPerDay = numberOf(fields.batteriesPerDay)
    const found: Partial<typeof empty> = {}
    // Written as a negated range because of NaN: asking for runtime <= 0 or runtime > 24 would be
    // false for it and let it through. 0 is refused, 24 is accepted and 24.5 is refused.
    if (!(runtime > 0 && runtime <= 24))
      found.runtime = t('powerSummary.feedback.runtimeInvalid', 'Enter the hours of one battery, up to 24.')
    // Number.isInteger refuses 6.5 as well as NaN.
    if (!(Number.isInteger(batteriesPerDay) && batteriesPerDay > 0 && batteriesPerDay <= 200))
      found.batteriesPerDay = t('powerSummary.feedback.countInvalid', 'Enter a whole number, up to 200.')
    // Set even if nothing was found, which clears the messages of an earlier attempt.
    setErrors(found)
    return Object.keys(found).length ? null : { runtime, batteriesPerDay }
  }

  const handleSubmit = async (event: FormEvent) => {
    // Without this the browser would submit the form itself and load the page anew.
    event.preventDefault()
    const valid = validate()
    if (!valid) return
    // The typed figures stay in the fields, so they can be sent after signing in if the panel
    // stays mounted.
    if (!user) {
      showToast({
        type: 'error',
        code: 'AUTH_REQUIRED',
        message: t('powerSummary.feedback.loginRequired', 'Please sign in to submit feedback'),
      })
      return
    }
    setState('submitting')
    try {
      await submitRuntimeFeedback({
        setupKey: setupKeyOf(cameraPackage),
        userId: user.uid,
        displayName: user.displayName ?? '',
        camera: cameraPackage.camera ?? '',
        fields: valid,
      })
      // Runs only once the submission has resolved; a rejection skips to the catch with the
      // figures untouched.
      setFields(empty)
      setErrors({})
      setState('submitted')
      showToast({
        type: 'success',
        message: t('powerSummary.feedback.submitted', 'Feedback submitted for review'),
      })
    } catch (error) {
      reportError({ message: 'Feedback submission failed', error, source: 'UserFeedbackPanel.handleSubmit' })
      // A pending duplicate means that the figures of this person are already waiting, so it
      // counts as done and is told as information, not as an error. It is still reported to the
      // log like other failures.
      const isPending = error instanceof FeedbackError && error.code === 'DUPLICATE_PENDING'
      // Either way it leaves 'submitting', or the button would stay busy for good.
      setState(isPending ? 'submitted' : 'open')
      if (isPending) {
        showToast({
          type: 'info',
          message: t('powerSummary.feedback.alreadyPending', 'You already have a pending submission'),
        })
      } else {
        showToast({
          type: 'error',
          message: t('powerSummary.feedback.error', 'Submission failed. Please try again.'),
        })
      }
    }
  }

  return (
    <form className="ui-card runtime-feedback" onSubmit={handleSubmit} noValidate>
      <h2>{t('powerSummary.feedback.title', 'How long did it last?')}</h2>
      {state === 'submitted' ? (
        <p className="secondary">
          {t(
            'powerSummary.feedback.thanks',
            'Your figures are being checked. They help to plan the next shoot.',
          )}
        </p>
      ) : (
        <div className="line items-start">
          <TextField
            className="grow"
            label={t('powerSummary.feedback.runtime', 'One battery lasted')}
            inputMode="decimal"
            suffix="h"
            value={fields.runtime}
            error={errors.runtime}
            onChange={(runtime) => set({ runtime })}
          />
          <TextField
            className="grow"
            label={t('powerSummary.feedback.batteriesPerDay', 'Batteries per day')}
            inputMode="numeric"
            value={fields.batteriesPerDay}
            error={errors.batteriesPerDay}
            onChange={(batteriesPerDay) => set({ batteriesPerDay })}
          />
          <Button type="submit" className="mt-5" busy={state === 'submitting'}>
            {t('powerSummary.feedback.send', 'Send')}
          </Button>
        </div>
      )}
    </form>
  )
}
