import { X } from 'lucide-react'
import { useMemo, useState } from 'react'
import type { PdfTool } from '@/data/pdf-tools'
import type { PdfWorkflowNode } from '@/data/records/pdfWorkflows'
import { useTranslation } from '@/i18n'
import { Button, Dialog, FileUploader, IconButton, Notice } from '@/shared/components'
import { Grip } from '@/shared/components/Grip'
import { SortableItem, SortableList } from '@/shared/components/SortableItem'
import { generateId } from '@/shared/utils/generateId'
import { lacksOption, ToolOptionFields } from '../shell/ToolOptionFields'
import { useHasSignature } from '../shell/useHasSignature'
import type { StartValues } from './logic/runSteps'
import { askedOptions, firstSteps, type Steps, stepLabel, stepValues, toolOf } from './logic/steps'

interface ChosenFile {
  id: string
  file: File
}

interface StartFilesProps {
  tool: PdfTool
  files: readonly ChosenFile[]
  onChange: (files: readonly ChosenFile[]) => void
}

/** The chosen files, in the order in which they are worked on. */
function StartFiles({ tool, files, onChange }: StartFilesProps) {
  const { t } = useTranslation()
  return (
    <div>
      <SortableList items={files} onReorder={onChange}>
        {files.map(({ id, file }) => (
          <SortableItem key={id} id={id} className="start-file">
            {({ listeners }) => (
              <>
                <Grip of={file.name} {...listeners} />
                <span className="grow clip">{file.name}</span>
                <IconButton
                  icon={X}
                  label={t('pdfTools.removeFile', 'Remove {name}', { name: file.name })}
                  onClick={() => onChange(files.filter((other) => other.id !== id))}
                />
              </>
            )}
          </SortableItem>
        ))}
      </SortableList>
      <FileUploader
        multiple
        accept={tool.accept}
        label={files.length ? t('pdfTools.addFiles', 'Add more files') : undefined}
        onFiles={(more) => onChange([...files, ...more.map((file) => ({ id: generateId(), file }))])}
      />
    </div>
  )
}

interface AskingStep {
  node: PdfWorkflowNode
  /** The tool with only those options that are asked for. */
  tool: PdfTool
  values: Readonly<Record<string, unknown>>
}

/** The steps that need a password or a picture. */
const askingSteps = ({ nodes }: Steps): AskingStep[] =>
  nodes.flatMap((node) => {
    const tool = toolOf(node)
    if (!tool) return []
    const values = stepValues(tool, node)
    const asked = askedOptions(tool, values)
    const options = Object.fromEntries(Object.entries(tool.options).filter(([id]) => asked.includes(id)))
    return asked.length ? [{ node, tool: { ...tool, options }, values }] : []
  })

interface StartDialogProps {
  steps: Steps
  title: string
  onStart: (values: Pick<StartValues, 'files' | 'asked'>) => void
  onClose: () => void
}

/** Asks for the files, and for whatever is never stored. */
export function StartDialog({ steps, title, onStart, onClose }: StartDialogProps) {
  const { t } = useTranslation()
  const [chosen, setChosen] = useState<ReadonlyMap<string, readonly ChosenFile[]>>(new Map())
  const [asked, setAsked] = useState<ReadonlyMap<string, Readonly<Record<string, unknown>>>>(new Map())
  const first = firstSteps(steps)
  const asking = askingSteps(steps)
  const allFiles = useMemo(() => [...chosen.values()].flat().map(({ file }) => file), [chosen])
  const isSigned = useHasSignature(allFiles)
  const isFewer = first.some((node) => (chosen.get(node.id)?.length ?? 0) < (toolOf(node)?.minFiles ?? 1))
  const isLacking = asking.some(({ node, tool, values }) =>
    lacksOption(tool, { ...values, ...asked.get(node.id) }),
  )
  const start = () =>
    onStart({
      files: new Map([...chosen].map(([id, files]) => [id, files.map(({ file }) => file)])),
      asked,
    })
  const missing = isFewer
    ? allFiles.length
      ? t('pdfTools.tooFew', 'Add another file first')
      : t('workflowEditor.noFiles', 'Choose files first')
    : isLacking
      ? t('pdfTools.fillIn', 'Fill in the fields above first')
      : undefined
  return (
    <Dialog
      isOpen
      title={title}
      onClose={onClose}
      onSubmit={() => !missing && start()}
      actions={
        <>
          <Button onClick={onClose}>{t('ui.cancel', 'Cancel')}</Button>
          <Button variant="primary" type="submit" disabledReason={missing}>
            {t('workflowEditor.start', 'Start')}
          </Button>
        </>
      }
    >
      {first.map((node) => {
        const tool = toolOf(node)
        return (
          tool && (
            <section key={node.id} className="start-part">
              {first.length > 1 && <h3>{stepLabel(node, t)}</h3>}
              <StartFiles
                tool={tool}
                files={chosen.get(node.id) ?? []}
                onChange={(files) => setChosen(new Map(chosen).set(node.id, files))}
              />
            </section>
          )
        )
      })}
      {asking.map(({ node, tool, values }) => (
        <section key={node.id} className="start-part">
          <h3>{stepLabel(node, t)}</h3>
          <ToolOptionFields
            tool={tool}
            values={{ ...values, ...asked.get(node.id) }}
            onChange={(next) => {
              const own = Object.keys(tool.options).map((id) => [id, next[id]])
              setAsked(new Map(asked).set(node.id, Object.fromEntries(own)))
            }}
          />
        </section>
      ))}
      {isSigned && (
        <Notice tone="warning">
          {t(
            'pdfTools.signed',
            'A file is certified by a signature. Changing it makes that signature invalid.',
          )}
        </Notice>
      )}
    </Dialog>
  )
}
