/** Removes interfaces that Chrome 108 or iOS 16 lack. Runs in the page, before the app's own scripts. */
export function removeNewerInterfaces(): void {
  const newer: [owner: object, names: string][] = [
    [URL, 'canParse parse'],
    [Promise, 'withResolvers try'],
    [Object, 'groupBy'],
    [Map, 'groupBy'],
    [AbortSignal, 'any'],
    [Array, 'fromAsync'],
    [Array.prototype, 'toSorted toReversed toSpliced with'],
    [
      Set.prototype,
      'union intersection difference symmetricDifference isSubsetOf isSupersetOf isDisjointFrom',
    ],
    [URLSearchParams.prototype, 'size'],
    [HTMLElement.prototype, 'showPopover hidePopover togglePopover'],
  ];
  for (const [owner, names] of newer) {
    for (const name of names.split(' ')) Reflect.deleteProperty(owner, name);
  }
}
