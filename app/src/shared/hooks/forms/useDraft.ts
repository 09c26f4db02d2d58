import { useMemo, useState } from 'react'
import { merge } from '@/data/changes'
import { reportError } from '@/shared/services/logger'
import { differenceOf, isEqual } from '@/shared/utils/difference'
import { changedFields } from './changedFields'
import { commonOf } from './commonOf'
import { keepDraft, readKeptDraft, useKeptDraft } from './keptDrafts'
import { useOwnSaving } from './useOwnSaving'

/** What is wrong with a field, in words; nothing where it is fine. */
export type Faults<Values> = { [Field in keyof Values]?: string | false | null | undefined }

interface DraftOptions<Values, Fields> {
  /** Under it, what somebody typed outlasts a reload. Null for forms with secrets or files. */
  name: string | null
  /** What the record is made of, where the form holds it in another way. */
  fieldsOf?: (values: Values) => Fields
  /** What keeps it from being saved. The fields tell after the first try. */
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
  /** As the fields show them. A value in which several records differ is undefined. */
  values: Values
  set: (fields: Partial<Values> | ((values: Values) => Partial<Values>)) => void
  /** For any field of `shared/components`: its value, what is wrong with it, and where changes go. */
  field: <Name extends keyof Values>(name: Name) => BoundField<Values[Name]>
  /** Several records differ here, and nobody has given them one value yet. */
  isMixed: (name: keyof Values) => boolean
  isChanged: boolean
  /** Empty until somebody tried to save. */
  faults: Faults<Values>
  /** Answers whether it was saved. */
  submit: () => boolean | Promise<boolean>
  isSaving: boolean
  hasFailed: boolean
  savesItself: boolean
  /** It began with what was typed before a reload. */
  isRestored: boolean
  /** Back to the record as it is. */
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
  const key = name && `${name}:${ids}`

  const [kept] = useState(() => key && readKeptDraft(key))
  const [isRestored, setIsRestored] = useState(Boolean(kept))
  const [stored, setTyped] = useState(() => (kept ? { before: common, after: merge(common, kept) } : null))
  let typed = stored
  if (typed && !isEqual(typed.before, common)) {
    // Others have changed the record: what was typed here comes on top of it.
    typed = { before: common, after: merge(common, differenceOf(typed.before, typed.after)) }
    setTyped(typed)
  }
  const values = typed?.after ?? common
  const isMixed = (field: keyof Values) => mixed.has(field) && values[field] === undefined
  // Where several records differ, an empty text is an answer too.
  const given = [...mixed].filter((field) => !isMixed(field))
  const isChanged = given.length > 0 || Object.keys(changedFields(values, common)).length > 0

  const [wasTried, setWasTried] = useState(false)
  const [isSaving, setIsSaving] = useState(false)
  const [hasFailed, setHasFailed] = useState(false)
  const problems: Faults<Values> = check?.(values) ?? {}
  const isFine = Object.values(problems).every((problem) => !problem)

  const set: Draft<Values>['set'] = (fields) =>
    setTyped((before) => {
      const now = before?.after ?? common
      const next = typeof fields === 'function' ? fields(now) : fields
      return { before: before?.before ?? common, after: { ...now, ...next } }
    })
  const write = () => {
    const read = fieldsOf ?? ((all: Values) => all as unknown as Fields)
    const whole = read(values)
    const changes = changedFields(whole, read(common))
    for (const field of given) Object.assign(changes, { [field]: values[field] })
    return save(changes, whole)
  }
  const finish = (answer: unknown) => {
    const isSaved = answer !== false
    if (isSaved && key) keepDraft(key, null)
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
