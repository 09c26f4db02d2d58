import { Copy, Download } from 'lucide-react'
import { useMemo, useRef } from 'react'
import { usePreference } from '@/core/state'
import { useTranslation } from '@/i18n'
import { Button, Menu } from '@/shared/components'
import { ConnectionDiagram, ConnectionDiagramLegend } from '@/shared/components/diagram'
import { useDeviceContext } from '@/shared/contexts/appContexts'
import { cameraColor } from '@/shared/utils/cameraColors'
import { formatDate } from '@/shared/utils/dates'
import { paperFileName } from '@/shared/utils/formatExportFilename'
import type { CameraPackage } from '@/types'
import type { ProjectCamera } from './projectCameras'
import { useDiagramExport } from './useDiagramExport'
import './PackageDiagram.css'

interface PackageDiagramProps {
  camera: ProjectCamera
  projectName: string
  change: (key: string, update: (before: CameraPackage) => CameraPackage) => void
}

/** How the package is cabled; devices stay where somebody moves them. */
export function PackageDiagram({ camera, projectName, change }: PackageDiagramProps) {
  const { t } = useTranslation()
  const { deviceCatalog } = useDeviceContext()
  const { index, letter, name, cameraPackage } = camera
  const colors = usePreference<unknown>('cameraColors', undefined)
  const tape = useMemo(() => ({ letter, color: cameraColor(index, colors).color }), [letter, index, colors])
  const area = useRef<HTMLElement>(null)
  const { status, selectedNode, setSelectedNode, saveSvg, saveJpeg, copy } = useDiagramExport(
    area,
    paperFileName({ name: projectName }, `${t('diagram.title', 'Connection diagram')} ${name}`),
  )
  const { camera: body, battery, monitor, wirelessTransmitter } = cameraPackage
  if (![body, battery, monitor, wirelessTransmitter].some(Boolean)) return null
  return (
    <section ref={area} className="ui-card package-diagram">
      <header>
        <h2>{t('diagram.title', 'Connection diagram')}</h2>
        <ConnectionDiagramLegend t={t} />
        <span className="grow muted text-right" aria-live="polite">
          {status}
        </span>
        <Button variant="quiet" icon={Copy} onClick={copy}>
          {t('diagram.export.copy', 'Copy')}
        </Button>
        <Menu
          trigger={
            <Button variant="quiet" icon={Download}>
              {t('diagram.export.save', 'Save')}
            </Button>
          }
          items={[
            { label: 'SVG', onSelect: saveSvg },
            { label: 'JPEG', onSelect: saveJpeg },
          ]}
        />
      </header>
      <ConnectionDiagram
        cameraPackage={cameraPackage}
        catalog={deviceCatalog}
        tape={tape}
        title={[projectName, name, formatDate(new Date())].filter(Boolean).join(' · ')}
        positions={cameraPackage.diagramPositions}
        onMove={(diagramPositions) => change('diagram', (before) => ({ ...before, diagramPositions }))}
        selectedId={selectedNode}
        onSelect={setSelectedNode}
      />
    </section>
  )
}
