/*
 * Edits what a camera on the plan films and how it sees. Choices go to two places: the linked shot
 * holds the camera and the lens, while focal length, sensor, focus and sight are saved on the
 * node. The shot comes first, since the selects for camera and lens appear only once one is
 * linked. The lens in turn decides whether a focal length can be typed.
 */
import { linkPlanCamera, updateShot, useScenes, useShots } from '@/core/preproduction'
import { shotCameras } from '@/data/preproduction'
import { chosenSensorWidth, defaultVisionDistance, lensRangeOf } from '@/data/preproduction/floorplan'
import { sceneLookupOf } from '@/data/preproduction/schedule'
import type { FloorPlanNode } from '@/data/records/floorPlanNodes'
import type { Shot } from '@/data/records/shots'
import { useTranslation } from '@/i18n'
import { Select, Tape } from '@/shared/components'
import { numberFormat } from '@/shared/utils/numberFormat'
import { useSceneNumber } from '../../shell/SceneTag'
import type { PlanEditorState } from '../usePlanEditor'
import { NumberValue } from './NumberValue'
import { useCameraLens } from './useCameraLens'
import { useNodeEdit } from './useNodeEdit'

/**
 * Value of the empty option in each select here. It is turned into null before saving, so it does
 * not reach the records.
 */
const none = 'none'

/** The shot of a camera with its gear. What is chosen here stands in the shot list too. */
export function CameraFields({ editor, node }: { editor: PlanEditorState; node: FloorPlanNode }) {
  const { t, locale } = useTranslation()
  // `ppm` converts between metres and the units of the plan: at 50 per metre, a sight of 4 m is
  // stored as 200 and shown as 200 / 50 = 4. A stored 0 counts as unset and shows the default
  // distance.
  const { plan, nodes, ppm } = editor
  const { properties } = node
  const { set } = useNodeEdit(node)
  const { project, shot, setup, lenses, setLens } = useCameraLens(node)
  const shots = useShots(plan.project_id)
  const sceneOf = sceneLookupOf(useScenes(plan.project_id))
  const sceneNumber = useSceneNumber()
  // Scene and shot number as one text, such as "12 / 3". A missing part is left out together with
  // its slash, and the number kept on the shot serves when its scene is not found.
  const numberOf = (one: Shot) => {
    const scene = sceneOf(one)
    return [scene ? sceneNumber(scene) : one.scene_number, one.shot_number].filter(Boolean).join(' / ')
  }
  // A plan without scenes offers the shots of the whole project, otherwise only those of its
  // scenes. The linked shot is let through even from another scene, so that the select can still
  // show it. Padding blocks are left out in any case.
  const ofPlan = shots.filter(
    ({ id, scene_id, is_padding_block }) =>
      !is_padding_block &&
      (id === node.linked_shot_id || !plan.scene_ids?.length || plan.scene_ids.includes(scene_id ?? '')),
  )
  // The select for these needs at least one camera. A saved id that is no longer among them shows
  // as none, but stays on the shot until something else is chosen.
  const cameras = [...shotCameras(project ?? {}).values()]
  // Undefined without a shot, and also when the lens of the shot is not in the list; the select
  // then reads "Not decided".
  const lens = lenses.find(({ id }) => id === shot?.lens_gear_id)
  const range = lens && lensRangeOf(lens)
  // A lens from 35 to 35 has nothing to set, so the field for the focal length is hidden; one from
  // 24 to 70 keeps it. Without a lens or a known range this is not true either, and the field
  // stays.
  const isPrime = range && range.from === range.to
  return (
    <>
      <Select
        className="whole"
        label={t('plan.linkShot', 'Link Shot')}
        value={shot?.id ?? none}
        onChange={(id) =>
          linkPlanCamera(node.id, id === none ? null : id, {
            description: t('plan.edited', 'Edit the floor plan'),
          })
        }
        options={[
          { value: none, label: t('plan.noShot', 'No shot') },
          ...ofPlan.map((one) => ({
            value: one.id,
            label: [numberOf(one), one.action_description].filter(Boolean).join(' '),
          })),
        ]}
      />
      {shot && cameras.length > 0 && (
        <Select
          label={t('plan.camera', 'Camera')}
          value={
            shot.camera_gear_id && cameras.some(({ id }) => id === shot.camera_gear_id)
              ? shot.camera_gear_id
              : none
          }
          onChange={(id) =>
            updateShot(
              shot.id,
              { camera_gear_id: id === none ? null : id },
              { description: t('plan.edited', 'Edit the floor plan') },
            )
          }
          options={[
            { value: none, label: t('plan.noCamera', 'None') },
            ...cameras.map(({ id, index, letter, model }) => ({
              value: id,
              label: model || letter,
              icon: <Tape camera={index} letter={letter} decorative />,
            })),
          ]}
        />
      )}
      {shot && lenses.length > 0 && (
        <Select
          label={t('plan.lens', 'Lens')}
          value={lens?.id ?? none}
          onChange={(id) => setLens(id === none ? null : id)}
          options={[
            { value: none, label: t('plan.anyLens', 'Not decided') },
            ...lenses.map(({ id, name, focalLength }) => ({
              value: id,
              label: name || focalLength || '',
            })),
          ]}
        />
      )}
      {!isPrime && (
        <NumberValue
          label={t('plan.focalLength', 'Focal length')}
          unit="mm"
          value={setup.focalLength}
          onChange={(focalLengthMm) => set({ focalLengthMm })}
        />
      )}
      {setup.isSensorFree && (
        <NumberValue
          label={t('plan.sensor', 'Sensor')}
          unit="mm"
          placeholder={numberFormat(locale, { maximumFractionDigits: 2 }).format(setup.sensorWidth)}
          value={chosenSensorWidth(node)}
          onChange={(sensorWidthMm) => set({ sensorWidthMm, isSensorChosen: sensorWidthMm !== undefined })}
        />
      )}
      <Select
        label={t('plan.focusOn', 'Focus on')}
        value={
          nodes.some(({ id }) => id === properties.focusActorId) ? (properties.focusActorId ?? none) : none
        }
        onChange={(id) => set({ focusActorId: id === none ? null : id })}
        options={[
          { value: none, label: t('plan.nobody', 'Nobody') },
          ...nodes
            .filter(({ type }) => type === 'actor')
            .map(({ id, label }) => ({ value: id, label: editor.content.labels.get(id) ?? label })),
        ]}
      />
      <NumberValue
        label={t('plan.sight', 'Drawn as far as')}
        unit="m"
        value={(Number(properties.visionDistance) || defaultVisionDistance) / ppm}
        onChange={(metres) => set({ visionDistance: metres && metres * ppm })}
      />
    </>
  )
}
