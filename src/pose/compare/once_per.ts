/** Works something out once for each object and remembers it for as long as the object lives. */
export function oncePer<Source extends object, Result>(work: (source: Source) => Result): (source: Source) => Result {
  const results = new WeakMap<Source, { result: Result }>();
  return (source) => {
    let known = results.get(source);
    if (!known) results.set(source, (known = { result: work(source) }));
    return known.result;
  };
}
