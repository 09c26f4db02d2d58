/*
 * Works out what the chosen camera sees and paints it on a canvas, with readings and tools around
 * it unless `isSmall` is set. `frameAt` turns poses, lens and look into a `FinderFrame`, and
 * `drawFinder` paints that. There are two ways to a new picture: after each React render, and on a
 * notice of the stage while nodes move, which needs no render. Both reach the newest `frameAt`
 * through a ref.
 */
import { Download, Palette } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import { bearingOf } from '@/data/preproduction/floorplan'
import {
  type CubeLut,
  CubeLutError,
  parseCubeLut,
  projectActor,
  resolveViewfinderLook,
  VIEWFINDER_LOOKS,
} from '@/data/preproduction/viewfinder'
import type { FloorPlanNode } from '@/data/records/floorPlanNodes'
import { useTranslation } from '@/i18n'
import { FileInput, IconButton, Menu } from '@/shared/components'
import { showToast } from '@/shared/services/showToast'
import { formatDateTime } from '@/shared/utils/dates'
import { readTextFile } from '@/shared/utils/io/readTextFile'
import { numberFormat } from '@/shared/utils/numberFormat'
import { type Pose, poseOf } from '../drawing/frame'
import type { PlanEditorState } from '../usePlanEditor'
import { drawFinder, exportViewfinderFrame, type FinderFrame } from './drawFinder'
import { useCameraSetup } from './useCameraSetup'
import { ViewfinderHud } from './ViewfinderHud'
import './Viewfinder.css'

interface ViewfinderProps {
  editor: PlanEditorState
  camera: FloorPlanNode
  /** The picture alone, in a corner of the plan. */
  isSmall?: boolean
}

/** What the chosen camera sees: people as tall as they stand there, in the look that somebody tries. */
export function Viewfinder({ editor, camera, isSmall }: ViewfinderProps) {
  const { t, locale } = useTranslation()
  const { content, stage, ppm, nodes } = editor
  const { shot, setup } = useCameraSetup(camera)
  const [lookId, setLookId] = useState('neutral')
  // Kept only in this component's state, so a loaded table is gone once the finder unmounts.
  const [lut, setLut] = useState<{ name: string; table: CubeLut } | null>(null)
  const canvas = useRef<HTMLCanvasElement>(null)
  const input = useRef<HTMLInputElement>(null)
  const { sensorWidth, squeeze, focalLength, aspect, widthShare, vignette } = setup

  const frameAt = (poses: ReadonlyMap<string, Pose>): FinderFrame | null => {
    // Without both values there is no angle of view to project with; the caller then shows a hint,
    // or nothing when small.
    if (!sensorWidth || !focalLength) return null
    // Lays the passing pose over the saved node, for the camera and the actors alike.
    const standing = (node: FloorPlanNode) => ({ ...node, ...poseOf({ poses }, node) })
    const from = standing(camera)
    // Squeeze and width share go into the sensor width, so the projection needs no notion of
    // either: 24 mm with a squeeze of 2 and a share of 1 count as 48 mm.
    const lens = { sensorWidth: sensorWidth * squeeze * widthShare, focalLength, aspect, ppm }
    const people = nodes
      .filter(({ type }) => type === 'actor')
      .flatMap((actor) => {
        // Actors without a projection or outside the frame drop out here, and so cannot hold the
        // focus below.
        const projection = projectActor(from, standing(actor), lens)
        return projection?.inFrame
          ? { id: actor.id, label: content.labels.get(actor.id) ?? actor.label, projection }
          : []
      })
      .sort((first, second) => second.projection.distance - first.projection.distance)
    // The actor chosen for focus counts only while in the picture. Otherwise the nearest person,
    // last in the list, takes the focus; with nobody in frame the distance stays undefined.
    const focus = people.find(({ id }) => id === camera.properties.focusActorId) ?? people.at(-1)
    return {
      people,
      aspect,
      look: resolveViewfinderLook(lookId),
      lut: lut?.table ?? null,
      metadata: {
        scene: shot?.scene_number,
        shot: shot?.shot_number,
        cameraLabel: content.labels.get(camera.id),
        lensModel: setup.lensModel,
        focalLengthMm: focalLength,
        tStop: setup.tStop,
        focusDistanceM: focus?.projection.distance,
        shotSize: shot?.shot_size,
        cameraModel: setup.cameraModel,
        sensorMode: setup.sensorMode,
        aspectRatio: setup.aspectText,
        compassBearing: bearingOf(from, nodes),
      },
    }
  }
  // Built without passing poses: the readings, the canvas label and the saved PNG rest on the
  // nodes as they are saved, even while the canvas shows a move.
  const frame = frameAt(new Map())
  const latest = useRef(frameAt)
  latest.current = frameAt
  // Has no dependency list on purpose: a change of look, table, lens or node can alter the
  // picture, and each arrives as a render. It reads the stage's present poses, so a render in the
  // middle of a move does not jump back.
  useEffect(() => {
    const now = latest.current(stage.motion.poses)
    if (canvas.current && now) drawFinder(canvas.current, now)
  })
  // While something moves, the picture follows the canvas: React hears of it when the hand lets go.
  useEffect(() => {
    let wasMoving = false
    return stage.subscribe(({ poses }) => {
      const isMoving = poses.size > 0
      // One more picture is due after the last pose is gone, or the canvas would keep showing the
      // final step of the move. Other notices at rest are not painted.
      const now = isMoving || wasMoving ? latest.current(poses) : null
      wasMoving = isMoving
      if (canvas.current && now) drawFinder(canvas.current, now)
    })
  }, [stage])

  const loadLut = async (file: File) => {
    try {
      // If reading or parsing fails, the state is not touched and the table used before stays.
      setLut({ name: file.name, table: parseCubeLut(await readTextFile(file)) })
    } catch (error) {
      // Any other error, such as a failed read, is reported as a damaged file.
      const reason = error instanceof CubeLutError ? error.reason : 'damaged'
      const messages = {
        oneDimension: t('plan.lutFault.oneDimension', 'This is a 1D LUT. Choose a 3D one (.cube).'),
        tooLarge: t('plan.lutFault.tooLarge', 'This LUT has more steps than Kelvora can show.'),
        damaged: t('plan.lutFault.damaged', 'This LUT is damaged or incomplete. Export it again.'),
      }
      showToast({ type: 'error', message: messages[reason] })
    }
  }
  const millimetres = numberFormat(locale, { maximumFractionDigits: 1 }).format(sensorWidth ?? 0)
  // The name of the sensor mode goes first; without one the width stands in, so 24.89 shows as
  // 24.9 mm in English.
  const sensor = `${setup.sensorMode ?? `${millimetres} mm`}, ${Math.round(setup.angle ?? 0)}°`
  const warning =
    vignette &&
    t('plan.vignette', 'The lens covers {circle} mm, the sensor needs {needed} mm.', {
      circle: Math.round(vignette.circle),
      needed: Math.round(vignette.needed),
    })
  if (!frame) {
    return isSmall ? null : (
      <p className="plan-finder is-empty muted">
        {t('plan.noLens', 'Enter lens and sensor to see what this camera sees.')}
      </p>
    )
  }
  const picture = (
    <canvas ref={canvas} role="img" aria-label={frame.people.map(({ label }) => label).join(', ')} />
  )
  if (isSmall) return <div className="plan-finder is-small">{picture}</div>
  return (
    <section className="plan-finder" aria-label={t('plan.finder', 'What the camera sees')}>
      {picture}
      <ViewfinderHud {...frame.metadata} sensorLabel={sensor} vignetteWarning={warning} />
      <div className="finder-tools">
        <Menu
          align="end"
          trigger={<IconButton icon={Palette} size="sm" label={t('plan.look', 'Look')} />}
          items={[
            ...VIEWFINDER_LOOKS.map(({ id, label }) => ({
              label: t(`plan.looks.${id}`, label),
              checked: id === lookId,
              closes: true,
              onSelect: () => setLookId(id),
            })),
            'line',
            { label: t('plan.lut', 'Look-up table (.cube)…'), onSelect: () => input.current?.click() },
            lut && {
              label: t('plan.withoutLut', 'Without {name}', { name: lut.name }),
              onSelect: () => setLut(null),
            },
          ]}
        />
        <IconButton
          icon={Download}
          size="sm"
          label={t('plan.saveFrame', 'Save as PNG')}
          onClick={() => {
            // Taken at the click, so the burnt-in time is that of saving and not of the last
            // render.
            const timestamp = formatDateTime(new Date())
            void exportViewfinderFrame({ ...frame, metadata: { ...frame.metadata, timestamp } })
          }}
        />
      </div>
      <FileInput
        ref={input}
        label={t('plan.lutFile', 'Look-up table')}
        accept=".cube"
        onChoose={(file) => void loadLut(file)}
      />
    </section>
  )
}
