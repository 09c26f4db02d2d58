/** Writes one private file where the page itself cannot. Answers null, or what went wrong. */
export interface PrivateFileJob {
  path: string
  content: Blob
}

/** Exists in workers only, so the page's types lack it. */
interface SyncAccessHandle {
  truncate: (size: number) => void
  write: (data: ArrayBuffer, options: { at: number }) => number
  flush: () => void
  close: () => void
}

async function write({ path, content }: PrivateFileJob) {
  const folders = path.split('/')
  const name = folders.pop() as string
  let folder = await navigator.storage.getDirectory()
  for (const part of folders) folder = await folder.getDirectoryHandle(part)
  const handle = (await folder.getFileHandle(name)) as FileSystemFileHandle & {
    createSyncAccessHandle: () => Promise<SyncAccessHandle>
  }
  const bytes = await content.arrayBuffer()
  const file = await handle.createSyncAccessHandle()
  try {
    file.truncate(0)
    if (file.write(bytes, { at: 0 }) !== bytes.byteLength)
      throw new Error('The file was written in part only')
    file.flush()
  } finally {
    file.close()
  }
}

self.onmessage = ({ data }: MessageEvent<PrivateFileJob>) =>
  void write(data).then(
    () => self.postMessage(null),
    (error) => self.postMessage(String(error)),
  )
