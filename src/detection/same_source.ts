/** Servers sign addresses anew each time: these parameters change while the file stays. */
const signing = /^(e|token|sign|signature|expires?|x-oss-.*|x-qiniu-.*)$/i;

export const isSameSource = (one: string, other: string) => withoutSignature(one) === withoutSignature(other);

export function withoutSignature(address: string) {
  if (!URL.canParse(address)) return address.trim();
  const url = new URL(address);
  url.hash = '';
  for (const name of [...url.searchParams.keys()]) if (signing.test(name)) url.searchParams.delete(name);
  return url.href;
}
