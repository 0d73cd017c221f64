export interface LatestOnly {
  /** Starts a round and ends every earlier one; the returned function tells whether it is still the newest. */
  begin(): () => boolean;
  /** The same check without starting a round, for requests that may run side by side. */
  watch(): () => boolean;
  end(): void;
}

/** Request tokens for dropping late answers. */
export function latestOnly(): LatestOnly {
  let round = 0;
  const end = () => {
    round += 1;
  };
  const watch = () => {
    const watched = round;
    return () => watched === round;
  };
  return {
    begin() {
      end();
      return watch();
    },
    watch,
    end,
  };
}
