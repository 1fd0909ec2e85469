/** As much of the ONNX format as a network of a few lines needs. */

type Numbers = number | number[];
const float = 1;
const int64 = 7;
export const types = { float, int64 };

function varint(value: number) {
  const bytes: number[] = [];
  let rest = BigInt.asUintN(64, BigInt(value));
  do {
    bytes.push(Number(rest & 127n) | (rest > 127n ? 128 : 0));
    rest >>= 7n;
  } while (rest);
  return Buffer.from(bytes);
}

const int = (field: number, value: number) => Buffer.concat([varint(field << 3), varint(value)]);
const bytes = (field: number, content: Buffer | string) =>
  Buffer.concat([varint((field << 3) | 2), varint(Buffer.byteLength(content)), Buffer.from(content)]);
const message = (field: number, ...parts: Buffer[]) => bytes(field, Buffer.concat(parts));

function constant(name: string, type: number, value: Numbers, content: ArrayBufferView<ArrayBuffer>) {
  const size = Array.isArray(value) ? [int(1, value.length)] : [];
  return message(5, ...size, int(2, type), bytes(8, name), bytes(9, Buffer.from(content.buffer)));
}
export const floats = (name: string, value: Numbers) => constant(name, float, value, Float32Array.from([value].flat()));
export const integers = (name: string, value: Numbers) =>
  constant(name, int64, value, BigInt64Array.from([value].flat(), BigInt));

export const node = (operation: string, inputs: string[], output: string, attributes: Record<string, number> = {}) =>
  message(
    1,
    ...inputs.map((input) => bytes(1, input)),
    bytes(2, output),
    bytes(4, operation),
    ...Object.entries(attributes).map(([key, value]) => message(5, bytes(1, key), int(3, value), int(20, 2))),
  );

const value = (field: number, name: string, type: number, shape: (number | string)[]) => {
  const sizes = shape.map((size) => message(1, typeof size === 'number' ? int(1, size) : bytes(2, size)));
  return message(field, bytes(1, name), message(2, message(1, int(1, type), message(2, ...sizes))));
};
export const input = value.bind(undefined, 11);
export const output = value.bind(undefined, 12);

export const model = (name: string, graph: Buffer[], metadata: Record<string, string | number>) =>
  Buffer.concat([
    int(1, 8),
    message(7, bytes(2, name), ...graph),
    message(8, bytes(1, ''), int(2, 13)),
    ...Object.entries(metadata).map(([key, entry]) => message(14, bytes(1, key), bytes(2, String(entry)))),
  ]);
