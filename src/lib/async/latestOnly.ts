export interface LatestOnly {
  /** Starts a request and invalidates earlier ones. The returned function says whether it is the newest. */
  begin(): () => boolean;
  /** The same check without invalidating earlier requests, for those that may run in parallel. */
  watch(): () => boolean;
  end(): void;
  /** Lets requests begin until the returned function is called. Those that begin later are outdated at once. */
  open(): () => void;
}

/** Request tokens, used to drop the answers of outdated requests. */
export function latestOnly(): LatestOnly {
  let round = 0;
  let isOpen = true;
  const end = () => {
    round += 1;
  };
  const watch = () => {
    const watched = round;
    return () => isOpen && watched === round;
  };
  return {
    begin() {
      end();
      return watch();
    },
    watch,
    end,
    open() {
      isOpen = true;
      return () => {
        isOpen = false;
      };
    },
  };
}
