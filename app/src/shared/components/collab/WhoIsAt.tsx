import { useTranslation } from '@/i18n'
import type { FieldLock } from '@/shared/hooks/collab/useFieldLock'
import { classNames } from '@/shared/utils/classNames'
import { PersonAvatar } from '../PersonAvatar'
import { LockedFieldBadge } from './LockedFieldBadge'
import './WhoIsAt.css'

type WhoIsAtProps = Pick<FieldLock, 'holder' | 'visitor' | 'isBeside'>

/** Who edits a field or record on another page, or just looks at it there. */
export function WhoIsAt({ holder, visitor, isBeside }: WhoIsAtProps) {
  const { t } = useTranslation()
  const person = holder ?? visitor
  if (!person) return null
  const name = person.displayName ?? t('presence.unknown', 'Someone')
  return (
    <span className={classNames('who-is-at', holder && 'is-editing')} title={name}>
      <LockedFieldBadge isActive={!!holder && !isBeside} holder={holder} />
      <PersonAvatar uid={person.uid} name={name} photoURL={person.photoURL} />
      {!holder && <span className="sr-only">{t('collab.field.isHere', '{name} is here', { name })}</span>}
    </span>
  )
}
