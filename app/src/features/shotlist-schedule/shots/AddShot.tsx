/*
 * Two forms for adding shots by typing, one as a line within a list and one with a submit button
 * for phones. Both hold their text in `useNewShot`, which saves it through `addShot` and empties
 * the field without closing it. The scene decides where the shot goes and how the field is called
 * for screen readers.
 */
import { Plus } from 'lucide-react'
import { type FormEvent, useState } from 'react'
import { addShot } from '@/core/preproduction'
import type { Scene } from '@/data/records/scenes'
import { useTranslation } from '@/i18n'
import { IconButton } from '@/shared/components'
import { useSceneNumber } from '../shell/SceneTag'
import type { AddLine } from './shotGroups'
import './AddShot.css'

interface AddsTo {
  projectId: string
  /**
   * Null adds a shot that belongs to no scene, and the label then leaves the scene out.
   */
  scene: Scene | null
}

/** The text of the next shot, and the name of its field. The field stays open, so that Enter adds one shot after the other. */
function useNewShot({ projectId, scene }: AddsTo) {
  const { t } = useTranslation()
  const numberOf = useSceneNumber()
  const [text, setText] = useState('')
  const handleSubmit = (event: FormEvent) => {
    // Without this the browser would submit the form itself and load the page anew.
    event.preventDefault()
    // Only the ends are trimmed: "  She runs " is saved as "She runs", and blanks alone add
    // nothing and stay in the field.
    const action_description = text.trim()
    if (!action_description) return
    addShot(
      { project_id: projectId, scene_id: scene?.id ?? null, action_description },
      { description: t('preproduction.shots.add', 'Add shot') },
    )
    // Emptied right after the call, without waiting for a result, so the next shot can be typed at
    // once.
    setText('')
  }
  const label = scene
    ? t('preproduction.shots.addTo', 'Add a shot to {scene}', { scene: numberOf(scene) })
    : t('preproduction.shots.add', 'Add shot')
  return { text, setText, handleSubmit, label }
}

/** Adds shots at the end of a scene. */
export function AddShot({ line }: { line: AddLine }) {
  const { t } = useTranslation()
  // Each line has a text of its own, so what is half typed under one scene doesn't show under
  // another.
  const { text, setText, handleSubmit, label } = useNewShot({ projectId: line.project_id, scene: line.scene })
  return (
    <form className="add-shot" onSubmit={handleSubmit}>
      <Plus />
      <input
        value={text}
        tabIndex={-1}
        aria-label={label}
        placeholder={t('preproduction.shots.next', 'What happens next')}
        autoComplete="off"
        onChange={(event) => setText(event.target.value)}
      />
    </form>
  )
}

/** Adds shots on phones, within reach of the thumb. */
export function ShotComposer(to: AddsTo) {
  const { t } = useTranslation()
  // The label serves as placeholder here too, so that the scene being added to can be read on the
  // field itself.
  const { text, setText, handleSubmit, label } = useNewShot(to)
  return (
    <form className="shot-composer" onSubmit={handleSubmit}>
      <input
        className="ui-field"
        value={text}
        aria-label={label}
        placeholder={label}
        autoComplete="off"
        enterKeyHint="done"
        onChange={(event) => setText(event.target.value)}
      />
      <IconButton
        type="submit"
        variant="primary"
        icon={Plus}
        label={t('preproduction.shots.add', 'Add shot')}
      />
    </form>
  )
}
