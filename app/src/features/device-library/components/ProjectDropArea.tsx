import './ProjectDropArea.css'
import { useEffectEvent, useLayoutEffect, useRef, useState } from 'react'
import { useTranslation } from '@/i18n'
import { classNames } from '@/shared/utils/classNames'
import type { LibraryItem } from '@/types'
import { useAddToProject } from '../hooks/useAddToProject'
import type { DeviceDrag } from '../hooks/useDeviceDrag'

interface ProjectDropAreaProps {
  drag: DeviceDrag
  devices: readonly LibraryItem[]
  /** `isDropped` once the devices went somewhere. */
  onEnd: (isDropped: boolean) => void
  /** Asks for one of the projects that have no place here. */
  onOther: () => void
}

const mostShown = 5
const other = 'other'
const besidePointer = (x: number, y: number) => `${x + 14}px ${y + 10}px`

/** The projects worked on last, while devices follow the mouse. The dialog does the same by keys. */
export default function ProjectDropArea({ drag, devices, onEnd, onOther }: ProjectDropAreaProps) {
  const { t } = useTranslation()
  const { projects, addToProject } = useAddToProject()
  const shown = projects.length > mostShown ? projects.slice(0, mostShown - 1) : projects
  const label = useRef<HTMLDivElement>(null)
  const [overId, setOverId] = useState<string>()
  const [first] = devices

  const targetAt = ({ clientX, clientY }: PointerEvent) =>
    document.elementFromPoint(clientX, clientY)?.closest<HTMLElement>('[data-drop-id]')?.dataset.dropId
  const handleMove = useEffectEvent((event: PointerEvent) => {
    // The button was let go outside of the window.
    if (!(event.buttons & 1)) return onEnd(false)
    if (label.current) label.current.style.translate = besidePointer(event.clientX, event.clientY)
    setOverId(targetAt(event))
  })
  const handleDrop = useEffectEvent((event: PointerEvent) => {
    const id = targetAt(event)
    if (id === other) onOther()
    else if (id) addToProject(id, devices)
    onEnd(id !== undefined)
  })
  const cancel = useEffectEvent(() => onEnd(false))
  // At once: the next event may be the last.
  useLayoutEffect(() => {
    if (!drag.isHeld()) return cancel()
    // The press has begun to mark text.
    getSelection()?.removeAllRanges()
    const controller = new AbortController()
    const { signal } = controller
    window.addEventListener('pointermove', handleMove, { signal })
    window.addEventListener('pointerup', handleDrop, { signal })
    window.addEventListener('pointercancel', cancel, { signal })
    window.addEventListener(
      'keydown',
      (event) => {
        if (event.key !== 'Escape') return
        // Neither the open device nor the selection goes with it.
        event.preventDefault()
        event.stopPropagation()
        cancel()
      },
      { signal, capture: true },
    )
    return () => controller.abort()
  }, [drag])

  const target = (id: string, name: string, detail?: string) => (
    <li key={id} data-drop-id={id} className={classNames(id === overId && 'is-over')}>
      <b className="clip">{name}</b>
      {detail && <span className="clip muted">{detail}</span>}
    </li>
  )
  return (
    <div className="project-drop" aria-hidden="true">
      <div className="tray">
        {shown.length > 0 ? (
          <>
            <p className="caps">{t('library.drop.title', 'Drop on a gear list')}</p>
            <ul>
              {shown.map(({ id, name, client }) =>
                target(id, name || t('project.untitled', 'Untitled project'), client),
              )}
              {shown.length < projects.length && target(other, t('library.drop.other', 'Another project'))}
            </ul>
          </>
        ) : (
          <p>{t('library.project.none', 'There is no project yet. Create one on the dashboard.')}</p>
        )}
      </div>
      <div
        ref={label}
        className="ui-dragged ui-tooltip"
        style={{ translate: besidePointer(drag.x, drag.y) }}
        hidden={overId !== undefined}
      >
        {first?.name}
        {devices.length > 1 && ` +${devices.length - 1}`}
      </div>
    </div>
  )
}
