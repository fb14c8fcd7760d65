/* Brightens the middle of an image, and leaves the rest as it is. */
#include <ozri.h>
#include <stdio.h>

int main(void) {
  int32_t step;
  uint8_t* image = ozriMalloc_8u_C3(640, 480, &step);
  if (!image) return 1;

  /* A region is a pointer to its first pixel, the step of the image, and a size. */
  const RoiSize middle = {320, 240};
  uint8_t* first = image + 120 * step + 160 * 3;
  const uint8_t warmLight[3] = {40, 30, 10};
  Status status = ozriSub_8u_C3IRSfs(first, step, first, step, middle, 0); /* minus itself: black */
  if (status == StatusOk) status = ozriAddC_8u_C3IRSfs(warmLight, first, step, middle, 0);

  printf("ozri %s: status %d, first pixel %d %d %d\n", ozriGetLibVersion()->version, (int)status, first[0], first[1],
         first[2]);
  const int right = status == StatusOk && first[0] == 40 && first[1] == 30 && first[2] == 10;
  ozriFree(image);
  return right ? 0 : 1;
}
