import { Combine, Pencil } from 'lucide-react'
import { type Ref, useState } from 'react'
import { findRow } from '@/data/changes'
import type { OpenQuestion, Side } from '@/data/sync/conflicts/openQuestions'
import { type Translate, useTranslation } from '@/i18n'
import { ChoiceTile } from '@/shared/components/ChoiceTile'
import { conflictPathLabel, withDates } from '@/shared/components/placeWords'
import { describeField, nameOf } from '@/shared/components/recordWords'
import type { RecordQuestions } from '@/shared/hooks/sync/useOpenQuestions'
import { type Choice, canKeepBoth, fieldFor, firstTyped, readTyped } from './choices'
import { OwnAnswer } from './OwnAnswer'
import { sideWords } from './sideWords'
import { wordDiff } from './wordDiff'
import './QuestionRow.css'

interface QuestionRowProps {
  asked: RecordQuestions
  question: OpenQuestion
  choice: Choice
  onChoose: (choice: Choice) => void
  /** Refers to the radio button of the value in use. */
  focusRef?: Ref<HTMLInputElement> | undefined
  /** Among many: the rarer answers appear once somebody is at this question. It never closes under their finger. */
  isShort: boolean
}

export function QuestionRow({ asked, question, choice, onChoose, focusRef, isShort }: QuestionRowProps) {
  const [isReached, setIsReached] = useState(!isShort)
  const { t } = useTranslation()
  const { local, remote, path } = question
  const words = sideWords(t, asked)
  const describe = (value: unknown) =>
    describeField(
      t,
      path,
      withDates(asked.record, path, value),
      (id) => nameOf(findRow(asked.record, id)) || id,
    )
  const { title, place } = conflictPathLabel(t, asked, path, local ?? remote)
  const sides: [Side, string, unknown, unknown][] = [
    ['local', words.local, local, remote],
    ['remote', words.remote, remote, local],
  ]
  const [isPointed, setIsPointed] = useState(false)
  const form = fieldFor(asked.kind, question)
  const typed = typeof choice === 'object' ? choice.typed : null
  const others = [
    canKeepBoth(asked, question) && {
      key: 'both',
      icon: Combine,
      label: t('sync.conflict.keepBoth', 'Keep Both'),
      choice: 'both' as const,
    },
    form && {
      key: 'manual',
      icon: Pencil,
      label: t('sync.conflict.manual', 'Edit Manually'),
      choice: { typed: firstTyped(question) },
    },
  ].filter((other) => !!other)
  return (
    <fieldset
      className="conflict-question"
      onFocus={() => setIsReached(true)}
      onChange={() => setIsReached(true)}
    >
      <legend>
        <b>{title}</b>
        {place !== title && <small>{place}</small>}
      </legend>
      {sides.map(([side, label, value, other]) => (
        <ChoiceTile
          key={side}
          ref={side === question.inUse ? focusRef : undefined}
          name={question.id}
          checked={choice === side}
          onChange={() => onChoose(side)}
          aria-label={`${label}: ${value === undefined ? t('sync.conflict.deleted', 'Deleted') : describe(value)}`}
        >
          {showValue(t, { value, other, isLocal: side === 'local', path, describe })}
        </ChoiceTile>
      ))}
      {isReached && others.length > 0 && (
        <div className="conflict-others">
          {others.map(({ key, icon: Icon, label, choice: other }) => (
            <ChoiceTile
              key={key}
              icon={<Icon size={16} strokeWidth={1.75} aria-hidden="true" />}
              name={question.id}
              checked={key === 'manual' ? typed !== null : choice === other}
              onClick={({ detail }) => setIsPointed(detail > 0)}
              onChange={() => onChoose(other)}
            >
              {label}
            </ChoiceTile>
          ))}
        </div>
      )}
      {form && typed !== null && (
        <OwnAnswer
          form={form}
          name={title}
          typed={typed}
          isValid={readTyped(asked.kind, question, typed) !== undefined}
          takesFocus={isPointed}
          onChange={(text) => onChoose({ typed: text })}
        />
      )}
    </fieldset>
  )
}

interface Shown {
  value: unknown
  other: unknown
  isLocal: boolean
  path: readonly string[]
  describe: (value: unknown) => string
}

function showValue(t: Translate, { value, other, isLocal, path, describe }: Shown) {
  if (value === undefined || value === null)
    return <span className="muted">{t('sync.conflict.deleted', 'Deleted')}</span>
  if (typeof value === 'number') {
    return (
      <b className="conflict-number">
        {value}
        {path.at(-1) === 'quantity' && <span className="conflict-times">×</span>}
      </b>
    )
  }
  if (typeof value === 'string' && !value.trim())
    return <em className="muted">{t('sync.conflict.emptyText', 'Empty text')}</em>
  if (typeof value === 'string' && /^#[\da-f]{6}$/i.test(value))
    return <span className="conflict-color" style={{ background: value }} />
  const text = describe(value)
  if (typeof value !== 'string' || typeof other !== 'string' || path.at(-1) === 'status') return text
  const Own = isLocal ? 'del' : 'ins'
  const pieces = wordDiff(text, describe(other))
  // Two texts that have no word in common need no marks.
  if (!pieces.some(({ text: words, isOwn }) => !isOwn && words.trim())) return text
  return pieces.map(({ text: words, isOwn }, index) =>
    // biome-ignore lint/suspicious/noArrayIndexKey: the pieces of a text have nothing but their place
    isOwn ? <Own key={index}>{words}</Own> : <span key={index}>{words}</span>,
  )
}
