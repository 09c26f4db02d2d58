/*
 * Shows the outcome of saving or sending as a translated sentence, followed by the detail if there
 * is one, and renders nothing while the kind is null.
 */
import { Check, TriangleAlert } from 'lucide-react'
import { classNames } from '@/shared/utils/classNames'
import type { Dictionary } from './dictionary'

export type StatusKind = 'sent' | 'error' | 'captcha' | 'noPrompts'

interface StatusLineProps {
  kind: StatusKind | null
  texts: Dictionary
  /** The server's own words. */
  detail?: string
}

export function StatusLine({ kind, texts, detail }: StatusLineProps) {
  if (!kind) return null
  // Looked up by kind, so a new StatusKind needs an entry here and a text in both dictionaries.
  const words = {
    sent: texts.statusSent,
    error: texts.statusError,
    captcha: texts.statusCaptcha,
    noPrompts: texts.statusNoPrompts,
  }
  // Success is the one kind with a check mark and the role "status", which screen readers announce
  // politely; the others are alerts and interrupt.
  const Icon = kind === 'sent' ? Check : TriangleAlert
  return (
    <p className={classNames('lumbrisa-status', `is-${kind}`)} role={kind === 'sent' ? 'status' : 'alert'}>
      <Icon />
      {[words[kind], detail].filter(Boolean).join(' ')}
    </p>
  )
}
