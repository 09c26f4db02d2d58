import { Download, Palette } from 'lucide-react'
import { useEffect, useMemo, useRef, useState } from 'react'
import { useShots } from '@/core/preproduction'
import { useProject } from '@/core/projects'
import {
  angleOfView,
  resolveCameraFocalLength,
  resolveCameraSensorWidth,
} from '@/data/preproduction/floorplan'
import {
  type CubeLut,
  parseCubeLut,
  projectActor,
  resolveViewfinderLook,
  VIEWFINDER_LOOKS,
} from '@/data/preproduction/viewfinder'
import type { FloorPlanNode } from '@/data/records/floorPlanNodes'
import { useTranslation } from '@/i18n'
import { IconButton, Menu } from '@/shared/components'
import { useDeviceContext } from '@/shared/contexts/appContexts'
import { showToast } from '@/shared/services/showToast'
import { readTextFile } from '@/shared/utils/io/readTextFile'
import { drawViewfinder, exportViewfinderFrame, type ViewfinderFrame } from './drawViewfinder'
import { camerasOf } from './planContent'
import type { StageContent } from './usePlanStage'

interface ViewfinderProps {
  projectId: string
  camera: FloorPlanNode
  nodes: readonly FloorPlanNode[]
  content: StageContent
  ppm: number
}

const usualAspect = 16 / 9

/** What the chosen camera sees: people as tall as they stand there, in the look that somebody tries. */
export function Viewfinder({ projectId, camera, nodes, content, ppm }: ViewfinderProps) {
  const { t } = useTranslation()
  const project = useProject(projectId)
  const { deviceCatalog } = useDeviceContext()
  const shot = useShots(projectId).find(({ id }) => id === camera.linked_shot_id)
  const [lookId, setLookId] = useState('neutral')
  const [lut, setLut] = useState<{ name: string; table: CubeLut } | null>(null)
  const canvas = useRef<HTMLCanvasElement>(null)
  const input = useRef<HTMLInputElement>(null)
  const catalogue = useMemo(() => camerasOf(deviceCatalog), [deviceCatalog])
  const sensor = resolveCameraSensorWidth(camera, shot, project, catalogue)
  const focal = resolveCameraFocalLength(camera, shot, project)
  const angle = angleOfView(sensor, focal)
  const frame = useMemo((): ViewfinderFrame | null => {
    if (!sensor || !focal) return null
    const lens = { sensorWidth: sensor, focalLength: focal, aspect: usualAspect, ppm }
    const people = nodes
      .filter(({ type }) => type === 'actor')
      .flatMap((actor) => {
        const projection = projectActor(camera, actor, lens)
        return projection?.inFrame
          ? { id: actor.id, label: content.labels.get(actor.id) ?? actor.label, projection }
          : []
      })
      .sort((first, second) => second.projection.distance - first.projection.distance)
    const focus = people.find(({ id }) => id === camera.properties.focusActorId) ?? people.at(-1)
    return {
      people,
      look: resolveViewfinderLook(lookId),
      lut: lut?.table ?? null,
      metadata: {
        scene: shot?.scene_number,
        shot: shot?.shot_number,
        cameraLabel: content.labels.get(camera.id),
        focalLengthMm: focal,
        focusDistanceM: focus?.projection.distance,
        shotSize: shot?.shot_size,
        sensorMode: `${Math.round(sensor * 10) / 10} mm`,
      },
    }
  }, [sensor, focal, ppm, nodes, camera, content.labels, lookId, lut, shot])
  useEffect(() => {
    if (canvas.current && frame) drawViewfinder(canvas.current, frame)
  }, [frame])

  const loadLut = async (file: File | undefined) => {
    if (!file) return
    try {
      setLut({ name: file.name, table: parseCubeLut(await readTextFile(file)) })
    } catch (error) {
      showToast({ type: 'error', message: error instanceof Error ? error.message : String(error) })
    }
  }
  const distance = frame?.metadata.focusDistanceM
  return (
    <section className="plan-finder ui-card" aria-label={t('plan.finder', 'What the camera sees')}>
      {frame ? (
        <>
          <canvas ref={canvas} role="img" aria-label={frame.people.map(({ label }) => label).join(', ')} />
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
              onClick={() => void exportViewfinderFrame(frame)}
            />
          </div>
          <input
            ref={input}
            type="file"
            hidden
            accept=".cube"
            aria-label={t('plan.lutFile', 'Look-up table')}
            onChange={({ target }) => {
              void loadLut(target.files?.[0])
              target.value = ''
            }}
          />
        </>
      ) : (
        <p className="muted">{t('plan.noLens', 'Enter a lens to see what this camera sees.')}</p>
      )}
      <dl>
        <div>
          <dt>{t('plan.lens', 'Lens')}</dt>
          <dd>{focal ? `${focal} mm` : '–'}</dd>
        </div>
        <div>
          <dt>{t('plan.angle', 'Angle')}</dt>
          <dd>{angle ? `${Math.round(angle)}°` : '–'}</dd>
        </div>
        <div>
          <dt>{t('plan.distance', 'Distance')}</dt>
          <dd>{distance ? `${distance.toFixed(1)} m` : '–'}</dd>
        </div>
      </dl>
    </section>
  )
}
