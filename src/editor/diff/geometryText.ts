import { qzCodec } from '../../core/io/qzCodec';
import type { qzGeometry } from '../../core/model/qzGeometry';
import { qzUtils } from '../../core/util/qzUtils';

/** Geometries as they stand in differences. */

let codec: qzCodec | null = null;

const getCodec = (): qzCodec => {
  codec ??= new qzCodec(qzUtils.createXmlDocument());
  return codec;
};

export const writeGeometry = (geometry: qzGeometry): string => qzUtils.getXml(getCodec().encode(geometry));

export const readGeometry = (xml: unknown): qzGeometry =>
  getCodec().decode(qzUtils.parseXml(String(xml)).documentElement);
