// Writes the networks that find and read a card's code lines, from what trainCodeNetworks.py has made:
//   node codeNetworks.mjs finder.onnx reader.onnx
import {convertOnnx} from './convertOnnx.mjs';
import {readOnnx} from './readOnnx.mjs';

const [finder, reader] = process.argv.slice(2);
convertOnnx(readOnnx(finder), 'codeFinder');
convertOnnx(readOnnx(reader), 'codeReader');
