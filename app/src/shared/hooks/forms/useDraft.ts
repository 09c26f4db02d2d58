import { useEffect, useMemo, useState } from 'react'
import { useParams } from 'react-router'
import { hasGivenWay, saveForm } from '@/core/records'
import { type Collision, merge } from '@/data/changes'
import { reportError } from '@/shared/services/logger'
import { differenceOf, isEqual } from '@/shared/utils/difference'
import { isEditableTarget } from '@/shared/utils/isEditableTarget'
import { changedFields } from './changedFields'
import { commonOf } from './commonOf'
import { keepDraft, readKeptDraft, useKeptDraft } from './keptDrafts'
import { follow, layOver, letGo, noteSaved, type Typed } from './typedValues'
import { useOwnSaving } from './useOwnSaving'

/** What is wrong with a field, in words; nothing where it is fine. */
export type Faults<Values> = { [Field in keyof Values]?: string | false | null | undefined }

interface DraftOptions<Values, Fields> {
  /** The name under which typed text outlasts a reload. Null for forms with secrets or files. */
  name: string | null
  /** Makes the record's fields of the values, where the form holds them in another way. */
  fieldsOf?: (values: Values) => Fields
  /** Finds what keeps the form from being saved. The fields show it after the first try. */
  check?: (values: Values) => Faults<Values>
  /**
   * Gets the changed fields alone: what other devices have changed meanwhile stays. A new record takes the `whole`.
   * Answer false, also later, when it was not saved.
   */
  save: (changes: Partial<Fields>, whole: Fields) => unknown
  /** Saves by itself, shortly after each change; its dialog then has no button for that. */
  savesItself?: boolean
}

export interface Draft<Values> {
  /** Values as the fields show them. One in which several records differ is undefined. */
  values: Values
  set: (fields: Partial<Values> | ((values: Values) => Partial<Values>)) => void
  /** Props for any field of `shared/components`: its value, what is wrong with it, and where changes go. */
  field: <Name extends keyof Values>(name: Name) => BoundField<Values[Name]>
  /** Several records differ here, and nobody has given them one value yet. */
  isMixed: (name: keyof Values) => boolean
  isChanged: boolean
  /** What is wrong with the fields; empty until somebody tried to save. */
  faults: Faults<Values>
  /** Saves the form, and answers whether that worked. */
  submit: () => boolean | Promise<boolean>
  isSaving: boolean
  hasFailed: boolean
  savesItself: boolean
  /** The form began with what was typed before a reload. */
  isRestored: boolean
  /** Drops what was typed, and shows the record as it is. */
  reset: () => void
}

interface BoundField<Value> {
  value: Value
  onChange: (value: Value) => void
  error: string | false | null | undefined
}

const idOf = (record: object) => ('id' in record && record.id) || 'new'

/**
 * The form of one record, or of several at once. Give it the record as the state has it now: what others change then
 * shows in the fields that nobody touched here, and lists keep the rows that others added.
 */
export function useDraft<Values extends object, Fields extends object = Values>(
  record: Values | readonly Values[],
  { name, fieldsOf, check, save, savesItself = false }: DraftOptions<Values, Fields>,
): Draft<Values> {
  const { common, mixed, ids } = useMemo(() => {
    const records = Array.isArray(record) ? (record as readonly Values[]) : [record as Values]
    return { ...commonOf(records), ids: records.map(idOf).join() }
  }, [record])
  // What is new belongs to the project on whose page it is typed: another one may be another customer's.
  const { projectId } = useParams()
  const key = name && [name, ids, ...(projectId && ids === 'new' ? [projectId] : [])].join(':')

  const [kept] = useState(() => key && readKeptDraft(key))
  const [isRestored, setIsRestored] = useState(Boolean(kept))
  const [stored, setTyped] = useState<Typed<Values> | null>(() => (kept ? layOver(common, kept) : null))
  let typed = stored
  if (typed && !isEqual(typed.record, common)) {
    typed = follow(typed, common, hasGivenWay)
    setTyped(typed)
  }
  const isHeld = Boolean(typed?.held.size)
  useEffect(() => {
    if (!isHeld) return
    const leave = () => setTyped((now) => now && letGo(now))
    document.addEventListener('focusout', leave)
    return () => document.removeEventListener('focusout', leave)
  }, [isHeld])
  const values = typed?.after ?? common
  const unsaved = typed && differenceOf(typed.before, typed.after)
  /** The record as it will be once the draft is saved. */
  const goal = merge(common, unsaved)
  const isMixed = (field: keyof Values) => mixed.has(field) && values[field] === undefined
  // Where several records differ, an empty text is an answer too.
  const given = [...mixed].filter((field) => !isMixed(field))
  const isChanged = given.length > 0 || Object.keys(changedFields(goal, common)).length > 0

  const [wasTried, setWasTried] = useState(false)
  const [isSaving, setIsSaving] = useState(false)
  const [hasFailed, setHasFailed] = useState(false)
  const problems: Faults<Values> = check?.(values) ?? {}
  const isFine = Object.values(problems).every((problem) => !problem)

  const set: Draft<Values>['set'] = (fields) =>
    setTyped((before) => {
      const now = before ?? layOver(common, null)
      const next = typeof fields === 'function' ? fields(now.after) : fields
      const isTyping = isEditableTarget({ target: document.activeElement })
      // A form may hand over all its fields with the one that is typed in.
      const touched = (Object.keys(next) as (keyof Values)[]).filter(
        (field) => next[field] !== now.after[field],
      )
      const held = isTyping ? new Set([...now.held, ...touched]) : now.held
      return { ...now, after: { ...now.after, ...next }, held }
    })
  const [asked] = useState(() => new Set<string>())
  const write = () => {
    const read = fieldsOf ?? ((all: Values) => all as unknown as Fields)
    const whole = read(goal)
    const current = read(common)
    const changes = changedFields(whole, current)
    for (const field of given) Object.assign(changes, { [field]: values[field] })
    const collisions: Collision[] = []
    merge(current, typed && differenceOf(read(typed.before), read(typed.after)), (collision) => {
      collisions.push(collision)
      return collision.wanted
    })
    return saveForm({ collisions, asked }, () => save(changes, whole))
  }
  const finish = (answer: unknown) => {
    const isSaved = answer !== false
    if (isSaved && key) keepDraft(key, null)
    if (isSaved) setTyped((now) => now && noteSaved(now, unsaved))
    setHasFailed(!isSaved)
    return isSaved
  }
  const run = () => {
    settle()
    const answer = write()
    if (!(answer instanceof Promise)) return finish(answer)
    setIsSaving(true)
    setHasFailed(false)
    return answer
      .catch((error: unknown) => {
        reportError({ message: 'A form was not saved', source: 'useDraft', error, context: { name } })
        return false
      })
      .then(finish)
      .finally(() => setIsSaving(false))
  }
  useKeptDraft(key, isChanged ? typed : null)
  const settle = useOwnSaving(savesItself && isChanged && isFine, values, run)

  return {
    values,
    set,
    field: (field) => ({
      value: values[field],
      onChange: (value) => set({ [field]: value } as unknown as Partial<Values>),
      error: wasTried && problems[field],
    }),
    isMixed,
    isChanged,
    faults: wasTried ? problems : {},
    submit: () => {
      setWasTried(true)
      return isFine && run()
    },
    isSaving,
    hasFailed,
    savesItself,
    isRestored,
    reset: () => {
      setTyped(null)
      setIsRestored(false)
      setWasTried(false)
      setHasFailed(false)
      if (key) keepDraft(key, null)
    },
  }
}
