import { groupBy } from '@common/groupBy'
import { Cloud, Laptop } from 'lucide-react'
import { type ReactNode, useRef, useState } from 'react'
import { inOneStep } from '@/core/records'
import type { OpenQuestion, Side } from '@/data/sync/conflicts/openQuestions'
import { useTranslation } from '@/i18n'
import { Button, Dialog } from '@/shared/components'
import { conflictPathLabel } from '@/shared/components/placeWords'
import { nameOf } from '@/shared/components/recordWords'
import { useAskBeforeLeaving } from '@/shared/components/useAskBeforeLeaving'
import type { RecordQuestions } from '@/shared/hooks/sync/useOpenQuestions'
import { classNames } from '@/shared/utils/classNames'
import { answerQuestions } from './answerQuestions'
import { type Choice, firstTyped, readTyped } from './choices'
import { noteAnswers } from './noteAnswers'
import { QuestionRow } from './QuestionRow'
import { sideWords } from './sideWords'
import { useOtherPerson } from './useOtherPerson'
import './ConflictDialog.css'

/**
 * How many questions are shown with all their answers. Beyond these, rarer answers appear when a question is
 * reached.
 */
const fewQuestions = 3

interface ConflictDialogProps {
  /** The questions about one record; other records follow. */
  asked: RecordQuestions
  /** Nobody opened it: a key that was meant for the page answers nothing. */
  cameByItself?: boolean | undefined
  onClose: () => void
}

/** Shows what was changed on two devices, both values side by side. */
export function ConflictDialog({ asked, cameByItself, onClose }: ConflictDialogProps) {
  const { t, tPlural } = useTranslation()
  const [choices, setChoices] = useState<ReadonlyMap<string, Choice>>(new Map())
  /** Where the arrows choose, and Enter keeps what is chosen. */
  const first = useRef<HTMLInputElement>(null)
  const sides = useRef<HTMLDivElement>(null)
  const { questions, record } = asked
  const count = questions.length
  const choose = (side: Side, some = questions) =>
    setChoices(new Map([...choices, ...some.map(({ id }): [string, Choice] => [id, side])]))
  /** What was last chosen for a whole category, for those who don't see it. */
  const [announced, setAnnounced] = useState('')
  const name = nameOf(record)
  const words = sideWords(t, asked)
  const person = useOtherPerson(asked, words.isShared)
  const isComplete = questions.every((question) => {
    const choice = choices.get(question.id)
    return typeof choice !== 'object' || readTyped(asked.kind, question, choice.typed) !== undefined
  })
  const { leave, question: discard } = useAskBeforeLeaving({
    isChanged: questions.some((question) => {
      const choice = choices.get(question.id)
      return typeof choice === 'object' && choice.typed !== firstTyped(question)
    }),
    onClose,
  })

  const choiceOf = (question: OpenQuestion) => choices.get(question.id) ?? question.inUse
  const byCategory = groupBy(
    questions,
    ({ path, local, remote }) => conflictPathLabel(t, asked, path, local ?? remote).place,
  )
  const [firstQuestion] = [...byCategory.values()].flat()
  const row = (question: OpenQuestion) => (
    <QuestionRow
      key={question.id}
      focusRef={question === firstQuestion ? first : undefined}
      isShort={count > fewQuestions}
      asked={asked}
      question={question}
      choice={choiceOf(question)}
      onChoose={(choice) => setChoices(new Map([...choices, [question.id, choice]]))}
    />
  )

  return (
    <Dialog
      isOpen
      isDraft
      onClose={() => leave()}
      onSubmit={() => {
        if (isComplete) {
          // Taken back, an answer leaves the list as well.
          inOneStep(() => {
            noteAnswers(t, asked, choices)
            answerQuestions(asked, choices)
          })
          // The first question without a valid answer may be far from what is in view.
        } else document.querySelector<HTMLElement>('.conflict [aria-invalid="true"]')?.focus()
      }}
      width={680}
      initialFocus={cameByItself ? sides : first}
      className="conflict"
      title={
        words.isShared
          ? tPlural(
              'sync.conflict.titleShared',
              count,
              {
                one: 'You and {name} changed the same value',
                other: 'You and {name} changed the same {count} values',
              },
              { name: person ?? t('sync.conflict.others', 'others') },
            )
          : count === 1
            ? t('sync.conflict.titleOne', 'One value changed on two devices')
            : t('sync.conflict.title', '{count} values changed on two devices', { count })
      }
      description={t('sync.conflict.calm', 'Nothing is lost. The marked values are in use now.')}
      summary={name && t('sync.conflict.rest', 'Everything else in {name} is merged.', { name })}
      actions={
        <>
          <Button onClick={() => leave()}>{t('sync.conflict.later', 'Later')}</Button>
          <Button
            type="submit"
            variant="primary"
            // What is asked of the next record takes this place at once: a double press must not answer that, too.
            onClick={(event) => event.detail > 1 && event.preventDefault()}
          >
            {t('sync.conflict.keep', 'Keep these')}
          </Button>
        </>
      }
    >
      <div
        ref={sides}
        tabIndex={-1}
        className={classNames('conflict-sides', count > fewQuestions && 'is-many')}
      >
        <SideHead
          icon={<Laptop size={18} strokeWidth={1.75} />}
          name={words.isShared ? t('sync.conflict.mine', 'You') : t('sync.conflict.device', 'This device')}
          choose={words.local}
          onChoose={count > 1 ? () => choose('local') : undefined}
        />
        <SideHead
          icon={<Cloud size={18} strokeWidth={1.75} />}
          name={
            words.isShared
              ? (person ?? t('sync.conflict.theirs', 'The others'))
              : t('sync.conflict.cloud', 'Cloud')
          }
          choose={words.remote}
          onChoose={count > 1 ? () => choose('remote') : undefined}
        />
      </div>
      {byCategory.size > 1 && count > fewQuestions
        ? [...byCategory].map(([category, some]) => (
            <section key={category} aria-label={category}>
              <div className="conflict-category">
                <b className="clip">{category}</b>
                {(['local', 'remote'] as const).map((side) => (
                  <Button
                    key={side}
                    variant="quiet"
                    size="sm"
                    aria-label={`${category}: ${words[side]}`}
                    aria-pressed={some.every((question) => choiceOf(question) === side)}
                    onClick={() => {
                      choose(side, some)
                      setAnnounced(
                        t('sync.conflict.categorySelected', '{category}: {choice} selected', {
                          category,
                          choice: words[side],
                        }),
                      )
                    }}
                  >
                    {words[side]}
                  </Button>
                ))}
              </div>
              {some.map(row)}
            </section>
          ))
        : questions.map(row)}
      <p className="sr-only" role="status">
        {announced}
      </p>
      {discard}
    </Dialog>
  )
}

interface SideHeadProps {
  icon: ReactNode
  name: string
  choose: string
  onChoose: (() => void) | undefined
}

function SideHead({ icon, name, choose, onChoose }: SideHeadProps) {
  return (
    <span>
      {icon}
      <b className="clip" title={name}>
        {name}
      </b>
      {onChoose && (
        <Button variant="quiet" size="sm" onClick={onChoose}>
          {choose}
        </Button>
      )}
    </span>
  )
}
