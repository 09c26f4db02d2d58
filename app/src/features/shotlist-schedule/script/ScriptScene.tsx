/*
 * Shows one scene of the script with its heading, text and breakdown, and switches its text
 * between reading and writing. The edited line is the switch: null shows the text, any number
 * shows the form with the caret before that line. Buttons and menu begin at the first line, a tap
 * on a phone at the line under the finger. The heading has a dialog and a state of its own, so the
 * two ways of editing do not depend on each other.
 */
import { Ellipsis, Pencil, PenLine } from 'lucide-react'
import { type MouseEvent, memo, use, useState } from 'react'
import type { Scene } from '@/data/records/scenes'
import { useTranslation } from '@/i18n'
import { Badge, Button, IconButton, Menu } from '@/shared/components'
import { ReadOnly } from '@/shared/contexts/readOnly'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { EditScene } from '../shell/SceneDialog'
import { SceneTag, useSceneNumber } from '../shell/SceneTag'
import { Breakdown } from './Breakdown'
import { pagesOf } from './pagesOf'
import { SceneTextForm } from './SceneTextForm'
import { ScriptText } from './ScriptText'
import { SelectionTools } from './SelectionTools'

/**
 * Memo skips the render as long as the scene is the same object, which counts in a long list: a
 * change to one scene need not render the others. It relies on records being replaced, not changed
 * in place.
 */
export const ScriptScene = memo(function ScriptScene({ scene }: { scene: Scene }) {
  const { t } = useTranslation()
  const isPhone = useMediaQuery('(max-width: 767px)')
  // Needed for the tap on the text. The buttons that edit carry data-edits, but the text has no
  // such mark and has to check for itself.
  const isReadOnly = use(ReadOnly)
  const [isEditingHead, setIsEditingHead] = useState(false)
  /** The line at which somebody writes; null while they read. */
  const [editedLine, setEditedLine] = useState<number | null>(null)
  // The hook returns a function that gives the number for a scene; the number also goes into the
  // labels, so that equal buttons of many scenes can be told apart by a screen reader.
  const number = useSceneNumber()(scene)
  const title = scene.heading || t('preproduction.scenes.untitled', 'No heading yet')
  // Zero is a line like any other, which is why the rendering below compares with null instead of
  // testing for truth.
  const edit = () => setEditedLine(0)
  const editTapped = ({ currentTarget, clientY }: MouseEvent) => {
    // A thumb that selects words wants to mark them.
    if (document.getSelection()?.isCollapsed === false) return
    // Relies on the marked elements standing in the order of the lines, since the index found here
    // is handed on as the line number.
    const lines = [...currentTarget.querySelectorAll('[data-line]')]
    // The last line that begins at or above the finger. With tops at 100, 120 and 140, a tap at
    // 130 gives index 1. Both values are measured from the viewport, so scrolling does not matter.
    const tapped = lines.findLastIndex((line) => line.getBoundingClientRect().top <= clientY)
    setEditedLine(Math.max(0, tapped))
  }
  return (
    <article className="script-scene" aria-label={`${number} ${title}`}>
      <header>
        <SceneTag scene={scene} size="lg" />
        <h3>{title}</h3>
        <span className="facts clip">
          {[scene.page_eighths ? pagesOf(scene.page_eighths, t) : '', scene.characters?.join(', ')]
            .filter(Boolean)
            .join(' · ')}
        </span>
        {scene.is_omitted && <Badge tone="warning">{t('script.omitted', 'Omitted')}</Badge>}
        {isPhone && (
          <Menu
            align="end"
            trigger={
              <IconButton
                data-edits
                icon={Ellipsis}
                label={t('script.more', 'More for scene {number}', { number })}
              />
            }
            items={[
              { label: t('script.editText', 'Edit text'), icon: PenLine, onSelect: edit },
              {
                label: t('script.editHead', 'Edit scene'),
                icon: Pencil,
                onSelect: () => setIsEditingHead(true),
              },
            ]}
          />
        )}
        {!isPhone && (
          <Button
            data-edits
            size="sm"
            variant="quiet"
            aria-label={t('script.editTextOf', 'Edit the text of scene {number}', {
              number,
            })}
            onClick={edit}
          >
            {t('script.editText', 'Edit text')}
          </Button>
        )}
        {!isPhone && (
          <IconButton
            data-edits
            icon={Pencil}
            label={t('script.editScene', 'Edit scene {number}', { number })}
            onClick={() => setIsEditingHead(true)}
          />
        )}
      </header>
      <div className="pages">
        {editedLine !== null ? (
          <SceneTextForm scene={scene} line={editedLine} onClose={() => setEditedLine(null)} />
        ) : scene.body_text ? (
          <SelectionTools scene={scene}>
            {/* biome-ignore lint/a11y/useKeyWithClickEvents: the menu has the same for keys */}
            {/* biome-ignore lint/a11y/noStaticElementInteractions: as above */}
            <div onClick={isPhone && !isReadOnly ? editTapped : undefined}>
              <ScriptText text={scene.body_text} />
            </div>
          </SelectionTools>
        ) : (
          <p className="no-text">
            <Button data-edits variant="quiet" icon={PenLine} onClick={edit}>
              {t('script.write', 'Write the scene')}
            </Button>
          </p>
        )}
        <Breakdown scene={scene} />
      </div>
      {isEditingHead && <EditScene scene={scene} onClose={() => setIsEditingHead(false)} />}
    </article>
  )
})
