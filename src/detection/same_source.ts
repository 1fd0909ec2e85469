/** Servers sign addresses anew each time: these parameters change while the file stays. */
const signing = /^(e|token|sign|signature|expires?|x-oss-.*|x-qiniu-.*)$/i;

export const isSameSource = (one: string, other: string) => withoutSignature(one) === withoutSignature(other);

export function withoutSignature(address: string) {
  if (!URL.canParse(address)) return address.trim();
  const url = new URL(address);
  url.hash = '';
  // As text: `searchParams` would write the other parameters anew, and no longer as they are in a signed address.
  const parameters = url.search.slice(1).split('&');
  url.search = parameters.filter((parameter) => !signing.test(parameter.split('=')[0]!)).join('&');
  return url.href;
}
