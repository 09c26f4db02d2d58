import { useMemo } from 'react'
import { useShots } from '@/core/preproduction'
import { useProject } from '@/core/projects'
import {
  angleOfView,
  resolveCameraFocalLength,
  resolveCameraSensorWidth,
} from '@/data/preproduction/floorplan'
import type { FloorPlanNode } from '@/data/records/floorPlanNodes'
import { useTranslation } from '@/i18n'
import type { StageContent } from './usePlanStage'

interface ViewfinderProps {
  projectId: string
  camera: FloorPlanNode
  nodes: readonly FloorPlanNode[]
  content: StageContent
  ppm: number
}

const [width, height] = [320, 180]
const lensHeight = 150
const eyeHeight = 160
/** From the eyes to the top of the head. */
const crown = 12

/** What the chosen camera sees: people as tall as they stand there. */
export function Viewfinder({ projectId, camera, nodes, content, ppm }: ViewfinderProps) {
  const { t } = useTranslation()
  const project = useProject(projectId)
  const shot = useShots(projectId).find(({ id }) => id === camera.linked_shot_id)
  const sensor = resolveCameraSensorWidth(camera, shot, project)
  const focal = resolveCameraFocalLength(camera, shot, project)
  const angle = angleOfView(sensor, focal)
  const people = useMemo(() => {
    if (!sensor || !focal) return []
    const turn = (camera.rotation * Math.PI) / 180
    const lens = Number(camera.properties.heightCm) || lensHeight
    return nodes
      .filter(({ type }) => type === 'actor')
      .flatMap((actor) => {
        const [dx, dy] = [(actor.x - camera.x) / ppm, (actor.y - camera.y) / ppm]
        const distance = dx * Math.sin(turn) - dy * Math.cos(turn)
        if (distance < 0.3) return []
        const side = dx * Math.cos(turn) + dy * Math.sin(turn)
        // At this distance the picture is so many metres wide.
        const metre = width / ((distance * sensor) / focal)
        const top = ((Number(actor.properties.heightCm) || eyeHeight) + crown - lens) / 100
        return { id: actor.id, distance, x: width / 2 + side * metre, y: height / 2 - top * metre, metre }
      })
      .sort((first, second) => second.distance - first.distance)
  }, [camera, nodes, sensor, focal, ppm])
  const floor = height / 2 + 26
  const nearest = people.at(-1)
  return (
    <section className="plan-finder ui-card" aria-label={t('plan.finder', 'What the camera sees')}>
      {angle ? (
        <svg
          viewBox={`0 0 ${width} ${height}`}
          role="img"
          aria-label={t('plan.finder', 'What the camera sees')}
        >
          <rect className="back" width={width} height={height} />
          <rect className="floor" y={floor} width={width} height={height - floor} />
          {people.map(({ id, x, y, metre }) => (
            <g key={id} transform={`translate(${x} ${y}) scale(${metre})`}>
              <title>{content.labels.get(id)}</title>
              <ellipse cx="0" cy="0.13" rx="0.09" ry="0.13" />
              <path d="M-0.24 0.5q0 -0.2 0.24 -0.2t0.24 0.2V1.1H0.16V1.75H-0.16V1.1H-0.24z" />
            </g>
          ))}
          <path className="marks" d="M14 30V14H30M290 14H306V30M306 150V166H290M30 166H14V150" />
        </svg>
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
          <dd>{nearest ? `${nearest.distance.toFixed(1)} m` : '–'}</dd>
        </div>
      </dl>
    </section>
  )
}
