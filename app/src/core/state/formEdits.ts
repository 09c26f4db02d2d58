import {
  type Change,
  type Changes,
  type Collision,
  isNotedAlong,
  joinTexts,
  mergeLines,
  recordIn,
} from '@/data/changes'
import { isJoinedByLines, type RecordKind } from '@/data/recordKind'
import { recordKinds } from '@/data/records'
import { type SyncQuestion, syncQuestions } from '@/data/records/syncMarks'
import { entityKey, syncEngineState } from '@/data/sync'
import { readPlace, withPlace } from '@/data/sync/conflicts/places'
import { translate } from '@/i18n'
import { showToast } from '@/shared/services/showToast'
import { type Difference, differenceOf } from '@/shared/utils/difference'
import { text } from '@/shared/utils/shape'
import { appStore } from './appStore'

/** What a form saves where others have written since it began. */
export interface FormEdits {
  /** Collisions in the form's own fields. What was typed stands against what is there by now. */
  collisions: readonly Collision[]
  /** Questions that the form has raised while it is open: they follow what is typed on. */
  asked: Set<string>
}

/** Saves of forms that are under way: more than one where a save waits for something. */
const underWay = new Set<FormEdits>()

/** Within `save`, edits of a form meet those of others: longer texts are joined, and about the rest a person is asked. */
export function saveForm<Answer>(edits: FormEdits, save: () => Answer): Answer {
  underWay.add(edits)
  const end = () => void underWay.delete(edits)
  try {
    const answer = save()
    if (answer instanceof Promise) answer.then(end, end)
    else end()
    return answer
  } catch (error) {
    end()
    throw error
  }
}

interface Leaf {
  path: readonly string[]
  was: unknown
  now: unknown
}

function* leavesOf({ within, was, now }: Difference, path: readonly string[] = []): Generator<Leaf> {
  if (!within) yield { path, was, now }
  for (const [key, part] of Object.entries(within ?? {})) yield* leavesOf(part, [...path, key])
}

/** A save may write a value in another way than it was typed, such as without blanks: that is nobody else's edit. */
const plain = (value: unknown): unknown =>
  typeof value === 'string' ? value.replace(/\s+/g, '').toLowerCase() : (value ?? '')
const saysSame = (one: unknown, other: unknown): boolean =>
  JSON.stringify(plain(one)) === JSON.stringify(plain(other))

const isLongText = (kind: RecordKind, { path, was, now }: Leaf): boolean =>
  isJoinedByLines(kind, path.at(-1)) &&
  [was, now].every((value) => typeof value === 'string' || value === undefined || value === null)

const askedIn = (id: string): SyncQuestion | undefined =>
  recordIn(appStore.getState(), syncQuestions.key, id) as SyncQuestion | undefined

/** Tells that another window of this device has changed the value: without an account there is nobody to ask later. */
function tellOfOtherWindow({ was }: Leaf) {
  showToast({
    type: 'warning',
    title: translate('storage.replaced', 'Changed in two windows'),
    message: ['string', 'number'].includes(typeof was)
      ? translate('storage.replacedValue', 'The other window had “{value}” here. Your entry was kept.', {
          value: String(was),
        })
      : translate(
          'storage.replacedMessage',
          'Two windows changed the same at the same moment. What was closed or entered last was kept.',
        ),
    duration: 12_000,
  })
}

/** The changes as they may be written while a form saves, and the questions that come of them. */
export function meetOthers(changes: Changes): Changes {
  return underWay.size ? changes.flatMap((change) => meetIn(change)) : changes
}

function meetIn(change: Change): Change[] {
  const { key, id, before, after } = change
  const kind = recordKinds.get(key)
  const difference = before && after && kind?.syncsAs && differenceOf(before, after)
  if (!difference || !kind?.syncsAs) return [change]
  const type = kind.syncsAs
  const leaves = [...leavesOf(difference)].filter(({ path }) => !isNotedAlong(kind, path))
  const questions: Change[] = []
  let record = after
  for (const { collisions, asked } of underWay) {
    for (const question of [...asked].flatMap((name) => askedIn(name) ?? [])) {
      const typedOn = leaves.find(
        ({ path, was }) => path.join() === question.path.join() && saysSame(was, question.mine),
      )
      if (question.entityId !== id || !typedOn) continue
      const next = saysSame(typedOn.now, question.theirs) ? undefined : { ...question, mine: typedOn.now }
      questions.push({ key: syncQuestions.key, id: question.id, before: question, after: next })
    }
    for (const { path: place, was: began, wanted, current } of collisions) {
      if (saysSame(began, current) || saysSame(wanted, current)) continue
      const leaf = leaves.find(
        ({ path, was, now }) =>
          path.at(-1) === place.at(-1) && saysSame(was, current) && saysSame(now, wanted),
      )
      if (!leaf) continue
      const { path, was, now } = leaf
      const joined = joinTexts({ path, was: began, wanted: now, current: was })
      if (joined) {
        record = withPlace(record, path, joined)
        continue
      }
      if (isLongText(kind, leaf)) {
        const merged = mergeLines(text(began), text(leaf.now), text(leaf.was))
        record = withPlace(record, leaf.path, merged)
        continue
      }
      if (syncEngineState.currentUserUid === null) {
        tellOfOtherWindow(leaf)
        continue
      }
      const question: SyncQuestion = {
        id: [entityKey(type, id), 'typed', ...leaf.path].join('/'),
        type,
        entityId: id,
        path: leaf.path,
        mine: readPlace(after, leaf.path),
        theirs: leaf.was,
      }
      asked.add(question.id)
      questions.push({ key: syncQuestions.key, id: question.id, after: question })
    }
  }
  return [{ ...change, after: record }, ...questions]
}
