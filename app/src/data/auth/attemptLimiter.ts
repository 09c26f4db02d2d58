/*
 * Counts failed tries to sign in or sign up in the settings of this device and refuses more for a
 * while. A caller first asks assertLocalAttemptAllowed, which throws when it is too early, then
 * does its work and reports the outcome through recordFailedAttempt or resetAttempts. The two
 * actions are counted apart.
 */
import { getSetting, setSetting } from '@/shared/services/settings'

type LimitedAction = 'signIn' | 'signUp'

interface Attempts {
  lockedUntil?: number
  /** When attempts failed. */
  timestamps: number[]
}

const windowMs = 15 * 60_000
const lockMs = 15 * 60_000
const most: Record<LimitedAction, number> = { signIn: 10, signUp: 5 }

const keyOf = (action: LimitedAction) => `auth.attempts.${action}`
const read = (action: LimitedAction) => getSetting<Attempts>(keyOf(action), { timestamps: [] })
const recent = ({ timestamps }: Attempts) => timestamps.filter((time) => time > Date.now() - windowMs)
const count = (value: number, unit: string) => `${value} ${unit}${value === 1 ? '' : 's'}`

/** An error as when the server refuses too many requests, so that screens treat both alike. */
export const refuseForNow = (message: string): Error =>
  Object.assign(new Error(message), { code: 'over_email_send_rate_limit', status: 429 })

/**
 * Rounded up, so that nobody comes back too early: 61 seconds become "2 minutes".
 */
export const minutesText = (seconds: number): string => count(Math.ceil(seconds / 60), 'minute')

export function assertLocalAttemptAllowed(action: LimitedAction): void {
  const attempts = read(action)
  const locked = (attempts.lockedUntil ?? 0) - Date.now()
  if (locked > 0) {
    throw refuseForNow(
      `Too many attempts. Please wait ${count(Math.ceil(locked / 1000), 'second')} before trying again.`,
    )
  }
  const kept = recent(attempts)
  const [oldest = 0] = kept
  if (kept.length < most[action]) return
  const wait = minutesText(Math.ceil((oldest + windowMs - Date.now()) / 1000))
  throw refuseForNow(
    action === 'signUp'
      ? `Sign-up limit reached. Please wait ${wait} before creating another account.`
      : `Too many login attempts. Please wait ${wait} before trying again.`,
  )
}

/**
 * Keeps only tries of the last 15 minutes and adds this one. The tenth failed sign-in, or the
 * fifth sign-up, starts a lock that runs from now. The entry is written anew, so a lock that has
 * run out disappears with the next failure.
 */
export function recordFailedAttempt(action: LimitedAction): void {
  const timestamps = [...recent(read(action)), Date.now()]
  const isLast = timestamps.length >= most[action]
  setSetting(keyOf(action), { timestamps, ...(isLast && { lockedUntil: Date.now() + lockMs }) })
}

export const resetAttempts = (action: LimitedAction): void => void setSetting(keyOf(action), null)
