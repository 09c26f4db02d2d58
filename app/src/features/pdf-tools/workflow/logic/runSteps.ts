/*
 * Runs the steps of a workflow one after another and makes a single output of what the last ones
 * give. Results are kept by step, so that a later step can turn those of its sources back into
 * files; a step without sources takes the files chosen at the start. The work itself is done by
 * the callbacks that the caller hands in. The first failure is returned at once, and nothing
 * behind it runs.
 */
import { type PdfTool, type PdfToolErrorCode, type ProcessorOutput, stemOf } from '@/data/pdf-tools'
import { acceptsFile } from '@/shared/utils/io/acceptsFile'
import { isByHand, lastSteps, orderSteps, type Steps, sourcesOf, stepValues, toolOf } from './steps'

type Done = Extract<ProcessorOutput, { success: true }>

export interface StartValues {
  /** The chosen files, by the step that begins with them. */
  files: ReadonlyMap<string, readonly File[]>
  /** Passwords and the like, by step. */
  asked: ReadonlyMap<string, Readonly<Record<string, unknown>>>
  /** The name of the result, without its ending. */
  name: string
}

interface Hands {
  process: (
    tool: PdfTool,
    files: readonly File[],
    options: Readonly<Record<string, unknown>>,
  ) => Promise<ProcessorOutput>
  /** Waits for a person who does it on the tool's own page. */
  askPerson: (tool: PdfTool, file: File) => Promise<ProcessorOutput>
  /**
   * A step that is refused for its files gets 'error' without a 'running' before it.
   */
  note: (id: string, status: 'running' | 'done' | 'error') => void
}

/**
 * Failures with these codes count as success: the file goes on unchanged.
 */
const idle: readonly PdfToolErrorCode[] = ['NOTHING_TO_GAIN', 'HAS_TEXT']

/**
 * The entries of an archive come without a type, so PDFs get theirs from the ending.
 */
const typeOf = (name: string) => (/\.pdf$/i.test(name) ? 'application/pdf' : '')

/** What came out, as files for the next step. */
async function filesOf({ result, filename }: Done): Promise<File[]> {
  if (result.type !== 'application/zip') return [new File([result], filename, { type: result.type })]
  const { unzipSync } = await import('fflate')
  const entries = Object.entries(unzipSync(new Uint8Array(await result.arrayBuffer())))
  return entries.map(
    ([name, bytes]) => new File([bytes as Uint8Array<ArrayBuffer>], name, { type: typeOf(name) }),
  )
}

async function archiveOf(files: readonly File[]): Promise<Blob> {
  const { createArchive } = await import('@/shared/utils/io/createArchive')
  const archive = createArchive()
  const taken = new Set<string>()
  for (const file of files) {
    const stem = stemOf(file.name)
    const ending = file.name.slice(stemOf(file.name).length)
    let name = file.name
    // Keeps the names in the archive apart: a second "a.pdf" becomes "a (2).pdf", a third "a
    // (3).pdf".
    for (let count = 2; taken.has(name); count++) name = `${stem} (${count})${ending}`
    taken.add(name)
    await archive.addFile(name, file)
  }
  return archive.finish()
}

/** Each step works on the results of those before it. Ends with the first one that fails. */
export async function runSteps(steps: Steps, start: StartValues, hands: Hands): Promise<ProcessorOutput> {
  const results = new Map<string, readonly Done[]>()
  for (const node of orderSteps(steps)) {
    const tool = toolOf(node)
    if (!tool) break
    const fail = (output: ProcessorOutput) => {
      hands.note(node.id, 'error')
      return output
    }
    const sources = sourcesOf(steps, node.id)
    const before = sources.flatMap((id) => results.get(id) ?? [])
    const files = sources.length
      ? (await Promise.all(before.map(filesOf))).flat()
      : (start.files.get(node.id) ?? [])
    const odd = files.find((file) => !acceptsFile(file, tool.accept))
    // Without a `minFiles` of its own a tool needs one file, so a step that gets nothing fails
    // here. Only an unfit file is named in the details.
    if (odd || files.length < (tool.minFiles ?? 1)) {
      const details = odd && { file: odd.name }
      return fail({ success: false, error: { code: 'FILE_TYPE_INVALID', message: 'No such file', details } })
    }
    hands.note(node.id, 'running')
    const outputs: Done[] = []
    // A tool for several files gets them all in one call. Any other is called once for each file,
    // so three files give three results.
    const isTogether = (tool.maxFiles ?? 1) > 1
    for (const batch of isTogether ? [files] : files.map((file) => [file])) {
      const [first] = batch
      if (!first) continue
      // The order matters: what was asked for at the start replaces the step's own values, and the
      // name comes from the first file of the batch.
      const options = { ...stepValues(tool, node), ...start.asked.get(node.id), name: stemOf(first.name) }
      const output = isByHand(tool)
        ? await hands.askPerson(tool, first)
        : await hands.process(tool, batch, options)
      // A tool that finds nothing to do passes the file on as it is.
      if (!output.success && idle.includes(output.error.code))
        outputs.push({ success: true, result: first, filename: first.name })
      else if (!output.success) return fail(output)
      else outputs.push(output)
    }
    results.set(node.id, outputs)
    hands.note(node.id, 'done')
  }
  const last = lastSteps(steps).flatMap(({ id }) => results.get(id) ?? [])
  const [only] = last
  // A single output stays what it is and only takes the chosen name: "a.pdf" becomes "Week 7.pdf".
  if (only && last.length === 1) {
    const ending = only.filename.slice(stemOf(only.filename).length)
    return { ...only, filename: `${start.name}${ending}` }
  }
  // Archives among the outputs are unpacked first, so that their files lie directly in the new
  // one.
  const files = (await Promise.all(last.map(filesOf))).flat()
  return {
    success: true,
    result: await archiveOf(files),
    filename: `${start.name}.zip`,
    metadata: { files: files.length },
  }
}
