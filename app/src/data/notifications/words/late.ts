import { readDeviceId } from '@/shared/services/deviceId'
import { money, nameOfField, type Speech, type Wording } from './speech'

/** An edit that had no effect, because its record was closed on another device meanwhile. */
export interface LateEdit {
  name: string
  /** What the closed record comes to, and the version that came too late. */
  stands?: number | undefined
  lost?: number | undefined
  currency?: string | undefined
  /** Where the sums say nothing: the fields that were left out, by their keys. */
  fields: readonly string[]
  /** The device on which it was typed. */
  typedOn?: string | undefined
}

/** Each device of the person reads it from its own side. */
export function lateEdit(
  speech: Speech,
  { name, fields, typedOn, ...sums }: LateEdit,
  isOwn = typedOn === readDeviceId(),
): Wording {
  const { t } = speech
  const title = isOwn
    ? t('sync.late.title', 'Your change was not taken')
    : t('sync.late.titleOther', 'A change was not taken')
  const stands = money(speech, sums.stands, sums.currency)
  const lost = money(speech, sums.lost, sums.currency)
  if (stands && lost && stands !== lost) {
    const facts = { name, stands, lost }
    const message = isOwn
      ? t(
          'sync.late.ownSum',
          '“{name}” was closed on another device and stands with {stands}. Your {lost} came too late.',
          facts,
        )
      : t(
          'sync.late.otherSum',
          '“{name}” was closed and stands with {stands}. A change to {lost} came too late.',
          facts,
        )
    return { title, message }
  }
  const facts = { name, fields: fields.map((field) => nameOfField(speech, field)).join(', ') }
  const message = isOwn
    ? t(
        'sync.late.own',
        '“{name}” was closed on another device. What you had changed came too late: {fields}.',
        facts,
      )
    : t('sync.late.other', '“{name}” was closed. A change of this came too late: {fields}.', facts)
  return { title, message }
}
