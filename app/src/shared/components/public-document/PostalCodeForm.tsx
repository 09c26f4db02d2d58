import { twoDigits } from '@common/wallTime'
import { type FormEvent, type ReactNode, useEffect, useState } from 'react'
import { useTranslation } from '@/i18n'
import { Button } from '@/shared/components/Button'
import { InlineErrorMessage } from '@/shared/components/InlineErrorMessage'
import { TextField } from '@/shared/components/TextField'
import { createRateLimitTicker } from './createRateLimitTicker'

/** Why the document stays closed. While it is locked, the form counts down. */
export interface StillClosed {
  problem?: string
  lockedSeconds?: number
}

interface PostalCodeFormProps {
  title: string
  intro: string
  submitText: string
  /** Tries to open the document. Answers nothing once it is open, or has ended. */
  onOpen: (postalCode: string) => Promise<StillClosed | undefined>
  /** Why the document is closed, as far as that is known before the first try. */
  closed?: StillClosed | undefined
  asksPostalCode?: boolean
  /** Fields for whatever else has to be known. */
  children?: ReactNode
}

const asClock = (seconds: number) => {
  const hours = Math.floor(seconds / 3600)
  const minutes = Math.floor(seconds / 60) % 60
  const rest = seconds % 60
  return hours ? `${hours}:${twoDigits(minutes)}:${twoDigits(rest)}` : `${minutes}:${twoDigits(rest)}`
}

/** Asks for what only the addressee knows. Nothing of the document is here yet. */
export function PostalCodeForm({
  title,
  intro,
  submitText,
  onOpen,
  closed: closedAtFirst = {},
  asksPostalCode = true,
  children,
}: PostalCodeFormProps) {
  const { t } = useTranslation()
  const [postalCode, setPostalCode] = useState('')
  const [closed, setClosed] = useState(closedAtFirst)
  const [secondsLeft, setSecondsLeft] = useState(closedAtFirst.lockedSeconds ?? 0)
  const [isBusy, setIsBusy] = useState(false)
  useEffect(
    () =>
      closed.lockedSeconds
        ? createRateLimitTicker(Date.now() + closed.lockedSeconds * 1000, setSecondsLeft, () => setClosed({}))
        : undefined,
    [closed],
  )
  const open = async (event: FormEvent) => {
    event.preventDefault()
    if (isBusy || secondsLeft) return
    setIsBusy(true)
    setClosed({})
    try {
      const answer = await onOpen(postalCode)
      setClosed(answer ?? {})
    } catch {
      setClosed({ problem: t('publicDocument.offline', 'Check your connection, then try again.') })
    }
    setIsBusy(false)
  }
  const locked = secondsLeft
    ? `${t('publicDocument.locked', 'Too many wrong answers')}. ${t('publicDocument.lockedText', 'Try again in {time}.', { time: asClock(secondsLeft) })}`
    : ''
  return (
    <form className="postal-code-form" onSubmit={(event) => void open(event)}>
      <h1>{title}</h1>
      <p className="secondary">{intro}</p>
      {asksPostalCode && (
        <TextField
          label={t('publicDocument.postalCode', 'Postal code of your address')}
          value={postalCode}
          onChange={setPostalCode}
          autoComplete="postal-code"
          required
        />
      )}
      {children}
      <InlineErrorMessage message={locked || closed.problem || ''} />
      <Button variant="primary" type="submit" busy={isBusy} disabledReason={locked || undefined}>
        {submitText}
      </Button>
    </form>
  )
}
