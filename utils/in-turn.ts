/** Steps that run one after another, in the order in which they were asked for. A failed one doesn't hold up the next. */
export function newTurns(): <Result>(step: () => Promise<Result>) => Promise<Result> {
  let last: Promise<unknown> = Promise.resolve();
  return (step) => {
    const result = last.then(step);
    last = result.catch(() => {});
    return result;
  };
}
