declare module 'virtual:tour-index/*' {
  const tours: readonly import('./walkthrough').WalkthroughSummary[]
  export default tours
}
