/*
 * Adds and edits scenes through two dialogs built on one form. valuesOf turns a scene into text
 * for the fields, useDraft holds what is typed, and fieldsOf turns the text back into fields of
 * the record. On saving, the form offers both the changes and the complete fields: NewScene needs
 * the complete set to create a record, EditScene passes on just the changes.
 */
import { useMemo } from 'react'
import {
  addScenes,
  deleteScene,
  getEpisodes,
  getScenes,
  scenesOfEpisode,
  updateScene,
} from '@/core/preproduction'
import { loadRecords } from '@/core/records'
import { isInEpisode } from '@/data/preproduction'
import { splitHeading } from '@/data/preproduction/script'
import { floorPlanNodes } from '@/data/records/floorPlanNodes'
import type { Scene } from '@/data/records/scenes'
import { useTranslation } from '@/i18n'
import { DeleteButton, FormDialog, TextField } from '@/shared/components'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import { stepWithUndo } from '@/shared/hooks/projects/stepWithUndo'
import { useSceneNumber } from './SceneTag'
import { useActiveEpisode, useActiveSceneId } from './useView'
import './SceneDialog.css'

/**
 * Setup times are text here too, so that a number can stand half typed in its field.
 */
interface SceneValues {
  scene_number: string
  heading: string
  name: string
  camera: string
  lighting: string
}

/**
 * Missing or zero minutes become an empty field: 15 gives "15", 0 gives "".
 */
const valuesOf = (scene: Partial<Scene>): SceneValues => ({
  scene_number: scene.scene_number ?? '',
  heading: scene.heading ?? '',
  name: scene.name ?? '',
  camera: String(scene.setup_time_camera_mins || ''),
  lighting: String(scene.setup_time_lighting_mins || ''),
})

/**
 * Takes a decimal comma as well as a point: "7,5" gives 7.5. Empty or unreadable text gives 0, and
 * "-3" is raised to 0.
 */
const minutes = (text: string) => Math.max(0, Number.parseFloat(text.replace(',', '.')) || 0)

/**
 * camera and lighting are taken out of values because the record keeps them as numbers under other
 * names. The heading isn't copied as typed but passes through splitHeading, whose result is merged
 * in.
 */
const fieldsOf = ({ camera, lighting, ...values }: SceneValues) => ({
  scene_number: values.scene_number.trim(),
  name: values.name.trim(),
  ...splitHeading(values.heading),
  setup_time_camera_mins: minutes(camera),
  setup_time_lighting_mins: minutes(lighting),
})

type SceneFields = ReturnType<typeof fieldsOf>

interface NewSceneProps {
  projectId: string
  /** The scene after which the new one stands; null for the start. */
  after: string | null
  onClose: () => void
}

export function NewScene({ projectId, after, onClose }: NewSceneProps) {
  const { t } = useTranslation()
  const [active] = useActiveEpisode(projectId)
  const [activeId, setActiveId] = useActiveSceneId()
  // Between the scenes of all episodes, a new one belongs to that of its neighbour.
  const scenes = getScenes(projectId)
  // With after null or not found, the first scene is the neighbour; in a project without scenes
  // there is none, and without an active episode the new scene then gets episode_id null.
  const neighbour = scenes.find(({ id }) => id === after) ?? scenes[0]
  const episode =
    active ?? (neighbour && getEpisodes(projectId).find((one) => isInEpisode(neighbour, one))) ?? null
  // parseInt reads the leading digits, so "12A" counts as 12, and a number without any counts as
  // 0.
  const numbers = scenesOfEpisode(projectId, episode?.id ?? null).map(
    ({ scene_number }) => Number.parseInt(scene_number, 10) || 0,
  )
  // One more than the highest number in the episode: "3" and "12A" propose 13. The 0 in the call
  // makes an episode without scenes begin at 1, where Math.max of nothing would be -Infinity.
  const next = String(Math.max(0, ...numbers) + 1)
  return (
    <SceneForm
      title={t('preproduction.scene.new', 'New scene')}
      initial={{ scene_number: next }}
      submit={t('preproduction.scene.addAction', 'Add scene')}
      onSubmit={(_, fields) => {
        const [scene] = addScenes([{ project_id: projectId, episode_id: episode?.id ?? null, ...fields }], {
          after,
          description: t('preproduction.scene.addAction', 'Add scene'),
        })
        // Moves on to the new scene only if a single one was active; where all scenes are shown,
        // that view stays.
        if (activeId && scene) setActiveId(scene.id)
      }}
      onClose={onClose}
    />
  )
}

/**
 * The floor plan nodes have to be loaded before deleteScene runs, since the deletion covers them
 * as well, and stepWithUndo wraps it as one step.
 */
export function EditScene({ scene, onClose }: { scene: Scene; onClose: () => void }) {
  const { t } = useTranslation()
  const numberOf = useSceneNumber()
  return (
    <SceneForm
      title={t('preproduction.scene.edit', 'Edit scene')}
      initial={scene}
      submit={t('preproduction.scene.save', 'Save scene')}
      onSubmit={(changes) =>
        updateScene(scene.id, changes, {
          description: t('preproduction.scene.edit', 'Edit scene'),
        })
      }
      onDelete={() =>
        // Things on the floor plans of a scene go with it.
        void loadRecords(floorPlanNodes).then(() =>
          stepWithUndo(
            t('preproduction.scene.deleted', 'Scene {number} deleted with its shots', {
              number: numberOf(scene),
            }),
            () => deleteScene(scene.id),
          ),
        )
      }
      onClose={onClose}
    />
  )
}

/**
 * Without onDelete the form shows no delete button, as for a scene that doesn't exist yet.
 */
interface SceneFormProps {
  title: string
  initial: Partial<Scene>
  submit: string
  onSubmit: (changes: Partial<SceneFields>, fields: SceneFields) => void
  onDelete?: () => void
  onClose: () => void
}

function SceneForm({ title, initial, submit, onSubmit, onDelete, onClose }: SceneFormProps) {
  const { t } = useTranslation()
  // The memo keeps the same values object for as long as initial is the same object, so a mere
  // render of the form doesn't hand useDraft new starting values.
  const form = useDraft(
    useMemo(() => valuesOf(initial), [initial]),
    { name: `scene:${initial.id ?? ''}`, fieldsOf, save: onSubmit },
  )
  const field = (name: keyof SceneValues) => ({ ...form.field(name), autoComplete: 'off' })
  const unit = t('preproduction.minutes', 'min')
  return (
    <FormDialog
      form={form}
      title={title}
      action={submit}
      onClose={onClose}
      summary={
        onDelete && (
          <DeleteButton
            label={t('preproduction.scene.delete', 'Delete scene')}
            onDelete={() => {
              // Closes first, so the form doesn't stay open over a scene that is being deleted.
              onClose()
              onDelete()
            }}
          />
        )
      }
    >
      <div className="scene-fields">
        <TextField label={t('preproduction.scene.number', 'Number')} {...field('scene_number')} />
        <TextField
          className="wide"
          label={t('preproduction.scene.heading', 'Heading')}
          placeholder={t('preproduction.scene.headingExample', 'INT. KITCHEN - DAY')}
          {...field('heading')}
        />
        <TextField className="whole" label={t('preproduction.scene.title', 'Title')} {...field('name')} />
        <TextField
          label={t('preproduction.scene.cameraSetup', 'Camera setup')}
          suffix={unit}
          inputMode="decimal"
          {...field('camera')}
        />
        <TextField
          label={t('preproduction.scene.lightSetup', 'Light setup')}
          suffix={unit}
          inputMode="decimal"
          {...field('lighting')}
        />
      </div>
    </FormDialog>
  )
}
