/** Replaces the content of a file as a whole: when writing fails, the old content stays. */
export async function writeToHandle(handle: FileSystemFileHandle, content: Blob): Promise<void> {
  const target = await handle.createWritable()
  try {
    await target.write(content)
    await target.close()
  } catch (error) {
    await target.abort().catch(() => {}) // The first failure is the one to tell.
    throw error
  }
}
