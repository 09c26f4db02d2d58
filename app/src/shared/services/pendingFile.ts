/** A file on its way to a PDF tool. In memory only: a reload forgets it. */
interface PendingFile {
  file: File
  /** The tool that is to receive it; empty while somebody still chooses one. */
  toolSlug: string
  fileName: string
}

let pendingFile: PendingFile | null = null

/** Hands a file to a tool before its page is opened. */
export function setPendingFile(file: File, toolSlug: string, fileName: string): void {
  pendingFile = { file, toolSlug, fileName }
}

/** Answers the file that waits for this tool, once. */
export function consumePendingFile(toolSlug: string): File | null {
  if (pendingFile?.toolSlug !== toolSlug) return null
  const { file, fileName } = pendingFile
  pendingFile = null
  return file.name === fileName ? file : new File([file], fileName, { type: file.type })
}
