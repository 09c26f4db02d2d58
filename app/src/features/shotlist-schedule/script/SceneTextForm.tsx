import { useEffectEvent, useLayoutEffect, useMemo, useRef } from 'react'
import { updateScene } from '@/core/preproduction'
import { keepMarkedLines, plainScriptLines, writeScriptText } from '@/data/preproduction/script'
import type { Scene } from '@/data/records/scenes'
import { useTranslation } from '@/i18n'
import { Button, TextArea } from '@/shared/components'
import { RestoredNotice } from '@/shared/components/RestoredNotice'
import { useAskBeforeLeaving } from '@/shared/components/useAskBeforeLeaving'
import { useDraft } from '@/shared/hooks/forms/useDraft'

interface SceneTextFormProps {
  scene: Scene
  /** The line before which somebody begins to write. */
  line?: number
  onClose: () => void
}

/** The text of a scene to type in, in the place where one reads it. */
export function SceneTextForm({ scene, line = 0, onClose }: SceneTextFormProps) {
  const { t } = useTranslation()
  const { id, body_text } = scene
  const record = useMemo(() => ({ id, text: plainScriptLines(body_text).join('\n') }), [id, body_text])
  const draft = useDraft(record, {
    name: 'sceneText',
    // As the record has it, so that lines which others have written meanwhile stay.
    fieldsOf({ text }) {
      if (text === record.text) return { body_text }
      const lines = text.replace(/\s+$/, '').split('\n')
      const typed = writeScriptText(lines.map((line) => (line ? [{ text: line }] : [])))
      return { body_text: keepMarkedLines(text.trim() ? typed : '', body_text) }
    },
    save(changes) {
      updateScene(id, changes, { description: t('script.editText', 'Edit text') })
    },
  })
  const { leave, release, question } = useAskBeforeLeaving({
    isChanged: draft.isChanged,
    onClose: () => {
      draft.reset()
      onClose()
    },
  })
  const field = useRef<HTMLTextAreaElement>(null)
  const begin = useEffectEvent(() => {
    const element = field.current
    if (!element) return
    const caret = element.value.split('\n', line).reduce((sum, { length }) => sum + length + 1, 0)
    // In this order, browsers scroll to the caret.
    element.setSelectionRange(caret, caret)
    element.focus()
  })
  useLayoutEffect(() => {
    // The line that somebody types in stays above the buttons at the foot.
    const { style } = document.documentElement
    style.setProperty('scroll-padding-bottom', 'calc(var(--frame-bottom) + 72px)')
    begin()
    return () => void style.removeProperty('scroll-padding-bottom')
  }, [])
  const save = async () => {
    release()
    if (await draft.submit()) onClose()
    else release(false)
  }
  return (
    <div className="script-editor">
      <RestoredNotice form={draft} />
      <TextArea
        label={t('script.text', 'Text')}
        {...draft.field('text')}
        ref={field}
        onKeyDown={(event) => {
          if (event.key === 'Enter' && (event.ctrlKey || event.metaKey)) void save()
        }}
      />
      <div className="ends">
        <Button onClick={() => leave()}>{t('ui.cancel', 'Cancel')}</Button>
        <Button variant="primary" onClick={() => void save()}>
          {t('script.saveText', 'Save text')}
        </Button>
      </div>
      {question}
    </div>
  )
}
