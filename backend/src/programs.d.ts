/** The path of a program that runs in a thread or a process of its own. */
declare module '*?program' {
  const file: string
  export default file
}
